import type { DeviceEnum } from '../backend/device_model';
import { beginningOf, catalogue, kindCalled, kindOf, type Kind } from './catalogue';

/** The others speak through a plugin of their own. */
const speaking = catalogue.filter(({ profiles }) => profiles.length > 0);

const servicesOf = (kinds: readonly Kind[]) => [
  ...new Set(kinds.flatMap(({ profiles }) => profiles.map(({ serviceTag }) => serviceTag))),
];

export const usedServices = servicesOf(speaking);

/**
 * What a browser lists when a device of that kind is looked for, or of any. It knows only how names begin, and our marks may
 * stand further on: so it also lists whatever has the right service.
 */
export function browserList(wanted?: DeviceEnum) {
  const kinds = wanted ? [kindOf(wanted)] : speaking;
  return {
    filters: [
      ...kinds.map((kind) => ({ namePrefix: beginningOf(kind) })),
      ...servicesOf(kinds).map((service) => ({ services: [service] })),
    ],
    suits: (name: string) => kindCalled(name, wanted) !== undefined,
  };
}

/** For one that is bound. Phones may call it otherwise once it was connected: then it only mustn't be of another kind. */
export const listToReconnect = (bound: DeviceEnum) => ({
  ...browserList(bound),
  suits: (name: string) => (kindCalled(name)?.deviceEnum ?? bound) === bound,
});
