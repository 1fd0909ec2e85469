import { openToAll, type Endpoints } from './endpoints.ts';

export const trackEndpoints: Endpoints = {
  'POST appTrack/addList': openToAll(() => null),
};
