import type { Members } from './members.ts';

const page = (title: string, content: string) => `<!doctype html>
<html lang="zh-CN">
  <meta charset="utf-8" />
  <meta name="viewport" content="width=device-width" />
  <title>${title}</title>
  <style>
    body { margin: 0 auto; max-width: 40rem; padding: 1.5rem; font: 1rem/1.7 system-ui, sans-serif; color: #53565a; }
    h1 { font-size: 1.4rem; } strong { font-size: 3rem; color: #ea8c5a; } td { padding: 0.2rem 1rem 0.2rem 0; }
  </style>
  <h1>${title}</h1>
  ${content}
</html>`;

const paragraphs = (...texts: string[]) => texts.map((text) => `<p>${text}</p>`).join('');

/** The app shows these in a frame. */
export const legalPages: Record<string, string> = {
  veltrano_term_service: page(
    '服务条款 · Service Terms',
    paragraphs(
      '本页由演示后端提供，仅用于试用本应用。',
      '您可以免费浏览课程、跟练并查看报告。请在身体状况允许时训练，如有不适请立即停止。',
      'This page comes with the demo backend. Train only when you feel well, and stop when anything hurts.',
    ),
  ),
  veltrano_privacy: page(
    '隐私政策 · Privacy Policy',
    paragraphs(
      '摄像头画面只在您的设备上分析，不会上传。演示后端把您发送的内容保存在内存中，关闭后即清除。',
      'Camera pictures are analysed on your device only. The demo backend keeps what you send in memory and forgets it when it stops.',
    ),
  ),
  veltrano_disclaimer: page(
    '免责声明 · Disclaimer',
    paragraphs(
      '训练报告由 AI 体态识别生成，仅供运动参考，不构成医疗建议。',
      'Training reports are made by software. They are no medical advice.',
    ),
  ),
};

const plain = (value: unknown) => String(value ?? '').replaceAll(/[<>&]/g, (sign) => `&#${sign.charCodeAt(0)};`);

/** What others see who got the link to a report */
export function reportPage({ shared }: Members, ticket: unknown) {
  const { report, until } = shared.get(String(ticket)) ?? {};
  if (!report || until! < Date.now()) return page('链接已失效', paragraphs('请让分享的人重新生成链接。'));
  const axes = (report.rxReport?.axes ?? []) as { label: string; score: number }[];
  const rows = axes.map(({ label, score }) => `<tr><td>${plain(label)}</td><td>${plain(score)}</td></tr>`).join('');
  return page(
    plain(report.lessonTitle || report.courseTitle),
    `<p><strong>${plain(report.scorePercent)}</strong> 分 · ${plain(report.startedAt)}</p>
    <table>${rows}</table><p>${plain(report.aiSummary || report.localSummary)}</p>`,
  );
}
