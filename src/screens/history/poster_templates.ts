import type { MessageKey } from '../../l10n/translate';

interface Template {
  look: 'power' | 'honour' | 'calm' | 'quote';
  name: MessageKey;
  tag: MessageKey;
  slogan: MessageKey;
  badge: MessageKey;
  /** The background of what matters most */
  hero: string;
}

/** How a poster can look. Others know each by its place in this list. */
export const templates: readonly Template[] = [
  {
    look: 'power',
    name: 'posterPower',
    tag: 'posterPowerTag',
    slogan: 'posterPowerSlogan',
    badge: 'posterPowerBadge',
    hero: 'radial-gradient(130% 130% at top, #3c2226, #161112)',
  },
  {
    look: 'honour',
    name: 'posterHonour',
    tag: 'posterHonourTag',
    slogan: 'posterHonourSlogan',
    badge: 'posterHonourBadge',
    hero: 'radial-gradient(130% 130% at top, #2a3518, #101408)',
  },
  {
    look: 'calm',
    name: 'posterCalm',
    tag: 'posterCalmTag',
    slogan: 'posterCalmSlogan',
    badge: 'posterCalmBadge',
    hero: 'linear-gradient(135deg, #fcfbfa, #ebe8e5)',
  },
  {
    look: 'quote',
    name: 'posterQuote',
    tag: 'posterQuoteTag',
    slogan: 'posterQuoteSlogan',
    badge: 'posterQuoteBadge',
    hero: 'linear-gradient(135deg, #ea8c5a, #be2f3b)',
  },
];
