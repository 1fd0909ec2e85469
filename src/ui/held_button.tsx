import type { ButtonHTMLAttributes } from 'preact';
import { useEffect, useRef } from 'preact/hooks';

const patienceMs = 400;
const rhythmMs = 70;

interface Props extends ButtonHTMLAttributes {
  onStep: () => void;
}

/** Takes one step at a tap and goes on while it is held: nobody taps thirty times to change their weight. */
export function HeldButton({ onStep, ...attributes }: Props) {
  const timer = useRef<ReturnType<typeof setTimeout>>(undefined);
  const hasGoneOn = useRef(false);

  const stop = () => clearTimeout(timer.current);
  const goOn = () => {
    hasGoneOn.current = true;
    onStep();
    timer.current = setTimeout(goOn, rhythmMs);
  };
  const start = () => {
    stop();
    hasGoneOn.current = false;
    timer.current = setTimeout(goOn, patienceMs);
  };
  const click = () => {
    if (!hasGoneOn.current) onStep(); // Letting go after a while is no further step.
    hasGoneOn.current = false;
  };
  useEffect(() => stop, []);

  return (
    <button
      type="button"
      {...attributes}
      onPointerDown={start}
      onPointerUp={stop}
      onPointerLeave={stop}
      onPointerCancel={stop}
      onClick={click}
    />
  );
}
