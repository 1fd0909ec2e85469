import { useContext } from 'preact/hooks';
import { bodyScale } from '../../devices/catalogue';
import { shownName } from '../../devices/device_texts';
import { weightKG } from '../../devices/weight_kg';
import { translate, translateWithParams } from '../../l10n/translate';
import { CustomAppBar } from '../../ui/custom_app_bar';
import { dp } from '../../ui/dp';
import { KButton } from '../../ui/ko_button';
import { KoLoadingView } from '../../ui/ko_loading_view';
import { ProgressRing } from '../../ui/progress_ring';
import { Surroundings } from '../../ui/surroundings';
import type { WeightDetailController } from './weight_detail_controller';
import css from './weight_detail_page.module.css';

interface Props {
  scale: WeightDetailController;
}

export const WeightDetailPage = ({ scale }: Props) => (
  <div class={css.page}>
    <CustomAppBar title={shownName(bodyScale)} />
    {scale.isFinish.value ? <Result scale={scale} /> : <Measuring />}
  </div>
);

const Measuring = () => (
  <main class={css.measuring}>
    <img src="/assets/img/icon_measure_doing.png" alt="" />
    <h2>{translate('standBarefoot')}</h2>
    <p>{translate('scaleNote')}</p>
    <div class={css.busy} role="status">
      <KoLoadingView />
      {translate('measuringDetails')}
    </div>
  </main>
);

function Result({ scale }: Props) {
  const { navigator } = useContext(Surroundings);
  const report = scale.weightMessureModel.value;
  return (
    <>
      <main class={css.result}>
        <Weight scale={scale} />
        <p class={css.score}>{translateWithParams('scaleScore', { score: scale.score.value })}</p>
        {!scale.isBodyKnown.value && (
          <button type="button" class={css.unknown} onClick={() => navigator.push('/PERSON_INFOMATION')}>
            {translate('scaleNeedsBody')}
          </button>
        )}
        {report && (
          <table>
            <tbody>
              {report.output.map(({ title, judge, value }) => (
                <tr key={title}>
                  <th scope="row">{title}</th>
                  <td>{judge}</td>
                  <td>{value}</td>
                </tr>
              ))}
            </tbody>
          </table>
        )}
      </main>
      <div class={css.foot}>
        <KButton.nomal height={126} radius={63} onClick={scale.startMessure}>
          {translate('measureWeight')}
        </KButton.nomal>
      </div>
    </>
  );
}

function Weight({ scale }: Props) {
  const [whole, tenth] = weightKG(scale.weightData.value).toFixed(1).split('.');
  const bmi = scale.algorithmModel.value?.bmi.toFixed(0);
  return (
    <div class={css.ring}>
      <ProgressRing
        progress={scale.weightProgress.value}
        strokeWidth={dp(10)}
        backgroundColor="rgb(228 228 228)"
        progressColor="rgb(241 103 43)"
        fillMs={600}
      >
        <p>{translate('bodyWeight')}</p>
        <output>
          {whole}.<small>{tenth}</small>
          <sup>kg</sup>
        </output>
        <p>{bmi === undefined ? '\u00a0' : `BMI${bmi}|${scale.weightMessureModel.value?.bmiJudge}`}</p>
      </ProgressRing>
    </div>
  );
}
