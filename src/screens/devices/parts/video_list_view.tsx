import { translate } from '../../../l10n/translate';
import { ImageFromUrl } from '../../../ui/image_from_url';
import { PageDataView } from '../../shared/page_data_view';
import { useDeviceVideos } from './use_device_videos';
import css from './video_list_view.module.css';

/** The older list of teaching videos, for ab roller and fascia gun */
export function VideoListView({ deviceCategory }: { deviceCategory: string }) {
  const { videos, play } = useDeviceVideos(deviceCategory, 'fetchVideos');
  return (
    <section class={css.view}>
      <h2>{translate('teachingVideos')}</h2>
      <PageDataView of={videos}>
        {(loaded) => (
          <ul>
            {loaded?.map((video) => (
              <li key={video.videoLink}>
                <ImageFromUrl address={video.videoPreview} width={200} height={150} fit="contain" />
                <span class={css.name}>{video.materialName}</span>
                <button type="button" class={css.play} onClick={() => play(video)}>
                  {translate('play')}
                </button>
              </li>
            ))}
          </ul>
        )}
      </PageDataView>
    </section>
  );
}
