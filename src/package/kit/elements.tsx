import { type ReactNode, useEffect, useEffectEvent, useRef } from 'react';
import type { CharacterProperties } from '../../../contracts/story-content';
import styles from './elements.module.css';

/** The app's way to draw a character in place of an element's content. */
export type DrawAvatar = (properties: CharacterProperties, element: HTMLElement) => void;

/** As high as `size` steps of the space scale. */
export const Spacer = ({ size }: { size: number }) => (
  <div style={{ flex: 'none', height: `calc(${size} * var(--space))` }} />
);

interface CharacterProps {
  properties: CharacterProperties;
  drawAvatarIntoElement: DrawAvatar;
}

export function Character({ properties, drawAvatarIntoElement }: CharacterProps) {
  const element = useRef<HTMLDivElement>(null);
  const draw = useEffectEvent(drawAvatarIntoElement);
  useEffect(() => void draw(properties, element.current!), [properties]);
  return <div ref={element} className={styles.character} />;
}

/** A band of light sweeps over the children every 30 seconds. */
export const ShimmerImage = ({ children }: { children: ReactNode }) => (
  <div className={styles.shimmer}>{children}</div>
);
