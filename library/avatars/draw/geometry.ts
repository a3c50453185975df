/** A point of an outline; a third number of 1 makes it a corner, else the outline runs smoothly through it. */
export type Point = readonly [x: number, y: number, corner?: number];

/** A point of a limb or a lock of hair with its half width. */
export type Joint = readonly [x: number, y: number, half: number];

export interface Tone {
  light: string;
  base: string;
  shade: string;
  deep: string;
}

let lastId = 0;
export const newId = () => `i${++lastId}`;

const n = (value: number) => String(Math.round(value * 100) / 100);
export const at = (x: number, y: number) => `${n(x)} ${n(y)}`;

/** A smooth line through the points that breaks at corners: each bend leans along its neighbours' chord. */
function run(points: readonly Point[], closed: boolean): string {
  const count = points.length;
  const pick = (index: number): Point =>
    closed ? points[(index + count) % count]! : points[Math.min(Math.max(index, 0), count - 1)]!;
  const handle = (point: Point, before: Point, after: Point, towards: Point) => {
    const reach = Math.hypot(towards[0] - point[0], towards[1] - point[1]) * 0.36;
    const [dx, dy] = point[2]
      ? [towards[0] - point[0], towards[1] - point[1]]
      : [after[0] - before[0], after[1] - before[1]];
    const length = Math.hypot(dx, dy) || 1;
    const sign = point[2] || towards === after ? 1 : -1;
    return at(point[0] + (dx / length) * reach * sign, point[1] + (dy / length) * reach * sign);
  };
  let path = '';
  for (let i = 0; i < (closed ? count : count - 1); i++) {
    const [a, b, c, d] = [pick(i - 1), pick(i), pick(i + 1), pick(i + 2)];
    path += `C${handle(b, a, c, c)} ${handle(c, b, d, b)} ${at(c[0], c[1])}`;
  }
  return path;
}

export const outline = (points: readonly Point[]) =>
  `M${at(points[0]![0], points[0]![1])}${run(points, true)}Z`;

export const line = (points: readonly Point[]) => `M${at(points[0]![0], points[0]![1])}${run(points, false)}`;

/** The outline of a limb, a sleeve or a lock: a centre line with a half width at each joint; it may begin round. */
export function tube(joints: readonly Joint[], round = false): string {
  const left: Point[] = [];
  const right: Point[] = [];
  joints.forEach(([x, y, half], i) => {
    const before = joints[Math.max(i - 1, 0)]!;
    const after = joints[Math.min(i + 1, joints.length - 1)]!;
    const length = Math.hypot(after[0] - before[0], after[1] - before[1]) || 1;
    const [dx, dy] = [(after[0] - before[0]) / length, (after[1] - before[1]) / length];
    const corner = (i === 0 && !round) || i === joints.length - 1 ? 1 : 0;
    left.push([x - dy * half, y + dx * half, corner]);
    right.unshift([x + dy * half, y - dx * half, corner]);
    if (i === 0 && round) left.unshift([x - dx * half, y - dy * half]);
  });
  return outline([...left, ...right]);
}

interface Light {
  /** How far the shade reaches in from the right and the lower edge. */
  dx?: number;
  dy?: number;
  /** Width of the warm edge on the upper left. */
  rim?: number;
  /** Drawn inside the shape, between its colour and its shade. */
  inside?: string;
  /** Drawn inside the shape, over its shade. */
  over?: string;
  /** The shade sets in between these heights, so that a sleeve grows out of the shoulder without a seam. */
  from?: readonly [number, number];
  /** A shape of the same stuff that this one grows out of; no edge shows between them. */
  joins?: string;
}

/** A colour that sets in between two heights; it is used by its id. */
export const setIn = (id: string, [top, bottom]: readonly [number, number], colour: string) =>
  `<linearGradient id="${id}" gradientUnits="userSpaceOnUse" x1="0" y1="${top}" x2="0" y2="${bottom}"><stop offset="0" stop-color="${colour}" stop-opacity="0"/><stop offset="1" stop-color="${colour}"/></linearGradient>`;

const EVERYWHERE = 'M-300-300H1200V1600H-300Z';

/** A flat shape in two tones, lit from the upper left, with a thin warm edge where the light meets it. */
export function solid(
  d: string,
  tone: Tone,
  { dx = 9, dy = 3, rim = 2, inside = '', over = '', from, joins }: Light = {},
) {
  const clip = newId();
  const beyond = (x: number, y: number, colour: string, opacity: number) =>
    `<path d="${EVERYWHERE}${d}" fill-rule="evenodd" fill="${colour}" opacity="${opacity}" transform="translate(${n(x)} ${n(y)})"/>`;
  let shade = tone.shade;
  let defs = `<clipPath id="${clip}"><path d="${d}"/></clipPath>`;
  if (from) {
    const fading = newId();
    defs += setIn(fading, from, shade);
    shade = `url(#${fading})`;
  }
  let edge = rim ? beyond(rim, rim * 0.7, tone.light, 0.75) : '';
  if (edge && joins) {
    const open = newId();
    defs += `<mask id="${open}" maskUnits="userSpaceOnUse" x="-300" y="-300" width="1500" height="1900"><rect x="-300" y="-300" width="1500" height="1900" fill="#fff"/><path d="${joins}" fill="#000" transform="translate(${n(rim)} ${n(rim * 0.7)})"/></mask>`;
    edge = `<g mask="url(#${open})">${edge}</g>`;
  }
  return (
    `${defs}<path d="${d}" fill="${tone.base}"/><g clip-path="url(#${clip})">` +
    `${inside}${dx || dy ? beyond(-dx, -dy, shade, 1) : ''}${over}${edge}</g>`
  );
}

/** Anything, cut to a shape. */
export function within(d: string, content: string) {
  const clip = newId();
  return `<clipPath id="${clip}"><path d="${d}"/></clipPath><g clip-path="url(#${clip})">${content}</g>`;
}

export const fill = (d: string, colour: string, opacity = 1) =>
  `<path d="${d}" fill="${colour}"${opacity < 1 ? ` opacity="${opacity}"` : ''}/>`;

export const stroke = (d: string, colour: string, width: number, opacity = 1) =>
  `<path d="${d}" fill="none" stroke="${colour}" stroke-width="${width}" stroke-linecap="round" stroke-linejoin="round"${opacity < 1 ? ` opacity="${opacity}"` : ''}/>`;

export const dot = (x: number, y: number, r: number, colour: string, opacity = 1) =>
  `<circle cx="${n(x)}" cy="${n(y)}" r="${n(r)}" fill="${colour}" opacity="${opacity}"/>`;

/** A soft patch of colour that fades out. */
export function glow(x: number, y: number, rx: number, ry: number, colour: string, opacity: number) {
  const id = newId();
  return (
    `<radialGradient id="${id}"><stop offset="0" stop-color="${colour}" stop-opacity="${opacity}"/>` +
    `<stop offset=".55" stop-color="${colour}" stop-opacity="${opacity * 0.55}"/><stop offset="1" stop-color="${colour}" stop-opacity="0"/></radialGradient>` +
    `<ellipse cx="${n(x)}" cy="${n(y)}" rx="${n(rx)}" ry="${n(ry)}" fill="url(#${id})"/>`
  );
}

/** A colour that fades from one height to another over the whole width; used inside a shape. */
export function fade(top: number, bottom: number, colour: string, from: number, to: number) {
  const id = newId();
  return (
    `<linearGradient id="${id}" gradientUnits="userSpaceOnUse" x1="0" y1="${top}" x2="0" y2="${bottom}">` +
    `<stop offset="0" stop-color="${colour}" stop-opacity="${from}"/><stop offset="1" stop-color="${colour}" stop-opacity="${to}"/></linearGradient>` +
    `<rect x="-50" y="${Math.min(top, bottom) - 400}" width="950" height="${Math.abs(bottom - top) + 800}" fill="url(#${id})"/>`
  );
}
