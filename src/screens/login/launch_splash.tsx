import { settings } from '../../platform/settings';
import { OmbrelWMark } from '../../ui/brand_mark';
import { OmbrelStickFigure } from '../../ui/ombrel_stick_figure';
import css from './launch_splash.module.css';

const figures = ['深蹲', '开合跳', '弓步', '跑步', '拉伸'];
const status = ['正在唤醒你的 AI 教练…', '校准 17 点骨骼追踪…', '已为你准备 400+ 好莱坞名师课程…'];
const chips = ['400+ 好莱坞名师课程', '17 点骨骼追踪', '毫秒级纠错'];

/** The first thing people see. Its style file moves it, so that it runs smoothly while the app starts. */
export function LaunchSplash() {
  return (
    <main class={css.splash} lang="zh-CN">
      <header class={css.mark}>
        <OmbrelWMark width="132px" colour="#888b8d" />
        <h1>AI 运动</h1>
        <p class={css.slogan}>
          以 <em>AI</em>，重塑运动方式
        </p>
        <p class={css.studio}>AI FITNESS STUDIO</p>
        <ul class={css.figures}>
          {figures.map((name, index) => (
            <li key={name} style={{ '--turn': index }}>
              {[false, true].map((isActive) => (
                <span key={isActive} aria-hidden={isActive}>
                  <OmbrelStickFigure index={index} color="currentColor" />
                  {name}
                </span>
              ))}
            </li>
          ))}
        </ul>
      </header>
      <footer class={css.foot}>
        <div class={css.progress} />
        <p class={css.status}>
          {status.map((text, index) => (
            <span key={text} style={{ '--turn': index }}>
              {text}
            </span>
          ))}
        </p>
        <p>AI powered by {settings.aiDomain}</p>
        <ul class={css.chips}>
          {chips.map((text) => (
            <li key={text}>{text}</li>
          ))}
        </ul>
      </footer>
    </main>
  );
}
