import type { SystemVoice } from '../system_voice';

const synthesis = window.speechSynthesis;
synthesis?.getVoices(); // The list is empty at the first call and filled later.

/** A phone may speak a language in many accents: first comes the one that people have set, then the usual one. */
const accents = [...navigator.languages.filter((language) => language.includes('-')), 'en-US', 'zh-CN'];

function accentOf({ lang }: SpeechSynthesisVoice) {
  const place = accents.findIndex((accent) => lang.replace('_', '-').startsWith(accent));
  return place < 0 ? accents.length : place;
}

/** Those on the phone first: the others need a connection and answer late. */
const voiceFor = (language: string) =>
  synthesis
    ?.getVoices()
    .filter((voice) => voice.lang.toLowerCase().startsWith(language))
    .sort((a, b) => Number(b.localService) - Number(a.localService) || accentOf(a) - accentOf(b))[0];

export const webSystemVoice: SystemVoice = {
  canSpeak: (language) => voiceFor(language) !== undefined,

  speak: (text, { language, volume, speed }, life) =>
    new Promise((resolve, reject) => {
      if (life.aborted) return resolve();
      const line = new SpeechSynthesisUtterance(text);
      const voice = voiceFor(language);
      if (voice) Object.assign(line, { voice, lang: voice.lang });
      Object.assign(line, { volume, rate: speed });

      const finish = () => {
        life.removeEventListener('abort', cancel);
        resolve();
      };
      const cancel = () => {
        line.onend = line.onerror = null;
        synthesis.cancel();
        finish();
      };
      life.addEventListener('abort', cancel);
      line.onend = finish;
      line.onerror = ({ error }) => {
        reject(new Error(error));
        finish();
      };
      synthesis.speak(line);
    }),
};
