import type { AnimCourse } from '../../backend/course_net';
import { CourseCard } from '../shared/course_card';
import css from './course_page.module.css';

interface Props {
  moves: readonly AnimCourse[];
  onSelect: (move: AnimCourse) => void;
}

export const MoveList = ({ moves, onSelect }: Props) => (
  <div class={css.list}>
    {moves.map((move, place) => (
      <CourseCard.nomal6 key={place} course={move} onTap={() => onSelect(move)} />
    ))}
  </div>
);
