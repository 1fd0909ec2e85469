import { locale } from '../l10n/translate';
import type { JsonMap } from '../platform/json_fields';
import { logDebug } from '../platform/log';
import { tryParseAiJson } from './ai_reply';

/** What the AI backend is asked: an instruction, and all that it may draw on. */
export interface AiQuestion {
  readonly instruction: string;
  readonly context: JsonMap;
}

/** Gives the text of the reply; nothing if the backend can't be reached or has no answer. Never fails. */
export type AskAi = (question: AiQuestion) => Promise<string | undefined>;

/** The language in which the AI is to answer. */
export interface AnswerLanguage {
  readonly prefersEnglish: boolean;
  /** Such as en-US; may be `''`. */
  readonly localeTag: string;
  /** That of the phone. */
  readonly systemLocale: string;
}

export function analyzeLanguageContext({ prefersEnglish, localeTag, systemLocale }: AnswerLanguage) {
  return {
    language: prefersEnglish ? 'en' : 'zh',
    locale: localeTag.trim() || (prefersEnglish ? 'en-US' : 'zh-CN'),
    systemLocale,
    appLocale: locale.value,
  };
}

/** The same under the names that the backend reads from any question. */
export function analyzeLanguageEnvelope(answer: AnswerLanguage) {
  const { language, locale: tag, systemLocale } = analyzeLanguageContext(answer);
  return { language, locale: tag, output_language: tag, system_locale: systemLocale };
}

/** The AI answers in the language that the app shows. `systemLocale` is the phone's. */
export function answerLanguage(systemLocale: string): AnswerLanguage {
  return { prefersEnglish: locale.value === 'en', localeTag: locale.value, systemLocale };
}

/** Asks once more if an answer for Chinese readers comes back as plain English. */
export async function askAi(ask: AskAi, question: AiQuestion): Promise<string | undefined> {
  const { context } = question;
  const reply = await ask(question);
  if (!reply || context.language === 'en' || tryParseAiJson(reply) || !isPredominantlyEnglish(reply)) return reply;

  const retryReason = 'english_free_text_under_zh';
  logDebug('VoiceAssistant', `analyze retry reason=${retryReason} chars=${reply.length}`);
  const courseName = String(context.courseName ?? context.videoTitle ?? '').trim();
  return ask({
    instruction: [
      '请重试：必须返回JSON对象，禁止只回口播短句。',
      courseName && `课程「${courseName}」。`,
      '必填 speakSummary、summary、diagnosis（1到3条）、doctorAdvice。level只能是high或medium或low。草稿仅供参考。',
    ].join(''),
    context: { ...context, analyzeRetry: true, retryReason },
  });
}

/** Chinese sentences may hold a few English words. */
function isPredominantlyEnglish(text: string): boolean {
  const chinese = text.match(/[\u4e00-\u9fff]/g)?.length ?? 0;
  const latin = text.match(/[a-z]/gi)?.length ?? 0;
  return latin > 2 * chinese;
}
