import type { MessageKey } from '../../l10n/translate';

/** The forms of the convertible bike, as the moves name them */
const deviceModes: Partial<Record<string, MessageKey>> = {
  Mode_A: 'bikeAsRecumbent',
  Mode_B1: 'bikeAsUpright',
  Mode_B2: 'bikeAsUprightWithDumbbells',
  Mode_C: 'bikeAsCoreClimber',
  Mode_D: 'bikeAsHellCore',
};

const handles: Partial<Record<string, { name: MessageKey; icon: string }>> = {
  Mode_close: { name: 'bikeFoldHandles', icon: 'open_to_close' },
  Mode_open: { name: 'bikeOpenHandles', icon: 'close_to_open' },
};

const film = (change: string) => `assets/img/Mode_${change}.gif`;
const letterOf = (mode: string) => mode.replace('Mode_', '');

/** How the bike is rebuilt from one move to the next: an instruction and a film of it. Both are empty without modes. */
export class ModeMaterial {
  constructor(
    private readonly currentMode: string,
    private readonly beforeMode: string,
  ) {}

  get name(): MessageKey | '' {
    const { currentMode, beforeMode } = this;
    const handle = handles[currentMode];
    if (handle) return handle.name;
    if (!currentMode && !beforeMode) return '';
    return (this.#isAfterDeviceMode && deviceModes[currentMode]) || 'bikeUnknownChange';
  }

  get icon() {
    const { currentMode, beforeMode } = this;
    const handle = handles[currentMode];
    if (handle) return film(handle.icon);
    if (!currentMode && !beforeMode) return '';
    if (!deviceModes[currentMode] || !this.#isAfterDeviceMode) return film('open_to_close');
    const before = beforeMode && beforeMode !== currentMode ? letterOf(beforeMode) : 'default';
    return film(`${before}_to_${letterOf(currentMode)}`);
  }

  get #isAfterDeviceMode() {
    return this.beforeMode === '' || deviceModes[this.beforeMode] !== undefined;
  }
}
