/*
 * Draws a row of stars as inline SVG, some filled and the rest as pale outlines. Rating picks one
 * of two presets for each place, and both are the same Star with other colours, facet and opacity.
 * Props given to a preset are spread last, so they win over its defaults and reach the svg
 * element.
 */
import { type SVGProps, useId } from 'react';
import styles from './performance-ranks-modal.module.css';

type StarProps = SVGProps<SVGSVGElement>;

function Star({
  top,
  bottom,
  facet,
  color = 'none',
  ...rest
}: StarProps & { top: string; bottom: string; facet: number }) {
  // Each star needs an id of its own, since url(#…) looks the gradient up in the whole document
  // and filled and outlined stars differ in colour.
  const gradient = useId();
  return (
    <svg viewBox="0 0 28 26" width="100%" height="100%" fill={color} aria-hidden="true" {...rest}>
      <linearGradient id={gradient} x2="0" y2="1">
        <stop stopColor={top} />
        <stop offset="1" stopColor={bottom} />
      </linearGradient>
      <path
        d="M14 1.500l3.900 7.400 8.400 1.400-6 5.900 1.300 8.200L14 20.700l-7.600 3.700 1.300-8.200-6-5.900 8.400-1.400z"
        fill={`url(#${gradient})`}
        stroke="#e4e0ea"
        strokeLinejoin="round"
      />
      <path d="M14 4v10l-9.300-2.900 6.200-1.100z" fill="#fff" opacity={facet} />
    </svg>
  );
}

export const StarFilled = (props: StarProps) => (
  <Star top="#ffe68a" bottom="#f29d12" facet={0.55} {...props} />
);

export const StarOutline = (props: StarProps) => (
  <Star top="#f3f1f6" bottom="#d5d0de" facet={0.3} opacity={0.28} {...props} />
);

interface RatingProps {
  /** How many stars are filled. */
  initialValue: number;
  iconsCount: number;
  size: number;
}

export function Rating({ initialValue, iconsCount, size }: RatingProps) {
  // Places count from 1, so they compare directly with initialValue: 2 of 3 fills places 1 and 2
  // and outlines 3. A count of 0 gives an empty row.
  const numbers = Array.from({ length: iconsCount }, (_, index) => index + 1);
  return (
    <span className={styles.stars} role="img" aria-label={`${initialValue} of ${iconsCount} stars`}>
      {numbers.map(number => {
        const Picture = number <= initialValue ? StarFilled : StarOutline;
        return <Picture key={number} width={size} height={size} />;
      })}
    </span>
  );
}
