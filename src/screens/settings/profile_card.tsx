import type { ComponentChildren } from 'preact';
import { WhiteCard } from '../shared/cards';
import css from './profile_card.module.css';

interface Props {
  title: ComponentChildren;
  /** Why it matters, in grey */
  hint?: ComponentChildren;
  children: ComponentChildren;
}

/** What people tell of themselves, and what follows from it */
export const ProfileCard = ({ title, hint, children }: Props) => (
  <WhiteCard class={css.card}>
    <header>
      <h2>{title}</h2>
      {hint && <p>{hint}</p>}
    </header>
    {children}
  </WhiteCard>
);
