import { useSignal } from '@preact/signals';
import { useEffect, useRef } from 'preact/hooks';
import type { Sharing } from '../../platform/sharing';
import type { PictureOfView } from '../../platform/view_picture';
import { ImageFromUrl } from '../../ui/image_from_url';
import { KButton } from '../../ui/ko_button';
import { TintedIcon } from '../../ui/tinted_icon';
import { SkeletonPainter } from '../shared/skeleton_painter';
import css from './sharing_sample.module.css';

interface Props {
  sharing: Sharing;
  pictureOfView: PictureOfView;
}

/** A view with all that posters are made of, and the ways in which its picture leaves the app. */
export function SharingSample({ sharing, pictureOfView }: Props) {
  const poster = useRef<HTMLDivElement>(null);
  const address = useSignal('');
  const outcome = useSignal('');
  useEffect(() => () => URL.revokeObjectURL(address.value), []);

  const withPicture = async (task: (picture: Blob) => Promise<unknown>) => {
    const picture = await pictureOfView(poster.current!, 3);
    outcome.value = picture ? String(await task(picture)) : 'no picture';
  };
  const tasks = {
    'Draw it': () =>
      withPicture(async (picture) => {
        URL.revokeObjectURL(address.value);
        address.value = URL.createObjectURL(picture);
        return 'drawn';
      }),
    'Share picture': () =>
      withPicture((picture) => sharing.shareFile(new File([picture], 'poster.png', { type: picture.type }))),
    'Save picture': () => withPicture((picture) => sharing.savePicture(picture, 'poster')),
    'Share text': async () => (outcome.value = await sharing.shareText('Come and train along')),
    'Copy text': async () => (outcome.value = String(await sharing.copyText('Come and train along'))),
  };

  return (
    <section class={css.sample}>
      <h2>PictureOfView, Sharing</h2>
      <div ref={poster} class={css.poster}>
        <TintedIcon name="ui_trophy" size={120} />
        <b class={css.score}>82</b>
        <p>流汗不白流 &amp; every move counts 💪</p>
        <div class={css.row}>
          <ImageFromUrl address="asset://assets/img/icon.png" width={200} height={200} fit="cover" />
          <div class={css.figure}>
            <SkeletonPainter frame={standing} color="#c4d600" highlightJoint="leftKnee" />
          </div>
        </div>
      </div>
      <div class={css.row}>
        {Object.entries(tasks).map(([name, run]) => (
          <KButton.nomal key={name} height={90} radius={45} onClick={run}>
            {name}
          </KButton.nomal>
        ))}
      </div>
      <output>{outcome}</output>
      {address.value && <img class={css.picture} src={address.value} alt="As it was drawn" />}
    </section>
  );
}

const standing = {
  a: 1.78,
  p: {
    nose: [0.5, 0.32],
    leftShoulder: [0.53, 0.42],
    leftElbow: [0.54, 0.52],
    leftWrist: [0.55, 0.61],
    leftHip: [0.52, 0.59],
    leftKnee: [0.53, 0.75],
    leftAnkle: [0.52, 0.89],
    rightShoulder: [0.47, 0.42],
    rightElbow: [0.45, 0.52],
    rightWrist: [0.43, 0.61],
    rightHip: [0.48, 0.59],
    rightKnee: [0.47, 0.75],
    rightAnkle: [0.47, 0.89],
  },
};
