/*
 * Picks an item from a list by a randomly drawn index.
 */
import { getRandomInt } from '../../../core/data/random';

export const randomArrayElement = <Item>(list: readonly Item[]) => list[getRandomInt(0, list.length)];
