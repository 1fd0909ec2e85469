import { useContext, useEffect, useMemo } from 'preact/hooks';
import { Surroundings } from '../../../ui/surroundings';
import { DeviceVideos } from './device_videos';
import { DevicePageSurroundings } from './surroundings';

/** Loaded once, when the list appears */
export function useDeviceVideos(deviceCategory: string, fetch: 'fetchVideos' | 'fetchAll') {
  const around = useContext(DevicePageSurroundings);
  const { navigator } = useContext(Surroundings);
  const videos = useMemo(() => new DeviceVideos(deviceCategory, around, navigator), [deviceCategory]);
  useEffect(() => {
    void videos[fetch]();
    return videos.onClose;
  }, [videos]);
  return videos;
}
