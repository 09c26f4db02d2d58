/*
 * Gives the SVG strings of the figure's parts, as pure functions without state. Most shapes have
 * fixed coordinates in the space of the whole drawing, where y grows downwards, so a moved part
 * may need a new pivot in `drawing.ts`. The class names are what `drawing.ts` selects to animate,
 * and fills such as `url(#zorbit-limb)` need the gradients of `defs.ts` in the page. The mouth and
 * the eye arcs are bare path data, because they are computed anew for each frame.
 */
import type { MascotParameters } from './poses'

export type Side = 'l' | 'r'

/**
 * One decimal keeps long binary fractions out of the markup.
 */
const short = (value: number) => value.toFixed(1)

/** A ribbed plug. */
export function mascotBarrel(x: number): string {
  // Seven ridges, each a dark line with a light one below. They run from y 87 to 122.2 and so stay
  // within the plug, which spans 82 to 126.
  const ridges = Array.from({ length: 7 }, (_, k) => 87 + 5.4 * k).map(
    (y) =>
      `<rect x="${x + 0.6}" y="${short(y)}" width="5.8" height="1.7" fill="#39435F" opacity=".5"/>` +
      `<rect x="${x + 0.6}" y="${short(y + 1.7)}" width="5.8" height="1.1" fill="#fff" opacity=".24"/>`,
  )
  return (
    `<rect x="${x + 7}" y="86" width="3" height="36" fill="#39435F" opacity=".2"/>` +
    `<rect x="${x}" y="82" width="7" height="44" rx="2.6" fill="url(#zorbit-barrel)"/>${ridges.join('')}` +
    `<rect x="${x}" y="82" width="7" height="44" rx="2.6" fill="none" stroke="#5C688C" stroke-width="1.1" opacity=".5"/>`
  )
}

/**
 * Holds both states of an eye: the open ball and the closed arc, which starts invisible and has no
 * path until the first draw.
 */
export const mascotEye = (side: Side, cx: number): string =>
  `<g class="eye"><g class="ball ball-${side}">` +
  `<ellipse cx="${cx}" cy="100" rx="16.5" ry="17.5" fill="#FDFEFF"/>` +
  `<ellipse cx="${cx}" cy="93" rx="13" ry="8" fill="#C9D3E8" opacity=".5"/>` +
  `<circle class="pup pup-${side}" cx="${cx}" cy="100" r="8.6" fill="#0B1024"/>` +
  `<circle class="cat cat-${side}" cx="${cx - 2.6}" cy="96.8" r="3.3" fill="#fff"/>` +
  `<circle class="cat2 cat2-${side}" cx="${cx + 3.4}" cy="104" r="1.7" fill="var(--zorbit-spark)" opacity=".9"/></g>` +
  `<path class="arc arc-${side}" fill="none" stroke="#0B1024" stroke-width="5.2" stroke-linecap="round" opacity="0"/></g>`

/**
 * Each `line` starts at the shoulder, 52 120 or 152 128, about which `drawing.ts` turns the arm.
 * `x` and `y` are the centre of the glove.
 */
const arms = {
  l: { line: 'M52 120Q40 136 35 154', finger: 'M29.6 167.2L20.1 187.1', x: 33, y: 160 },
  r: { line: 'M152 128Q166 142 171 158', finger: 'M177 170.9L188.1 189.9', x: 173, y: 164 },
}

/**
 * The finger comes before the glove, which covers its root: it starts about 8 from the centre,
 * within the radius of 11.5. Both fingers begin invisible, and `drawing.ts` shows only the right
 * one.
 */
export function mascotArm(side: Side): string {
  const { line, finger, x, y } = arms[side]
  return (
    `<g class="arm arm-${side}"><path d="${line}" fill="none" stroke="url(#zorbit-limb)" stroke-width="13" stroke-linecap="round"/>` +
    `<path d="${line}" transform="translate(-2.4 -2)" fill="none" stroke="#8B97BC" stroke-width="3.2" stroke-linecap="round" opacity=".35"/>` +
    `<path class="finger finger-${side}" d="${finger}" stroke="url(#zorbit-glove)" stroke-width="6.6" stroke-linecap="round" opacity="0"/>` +
    `<circle cx="${x}" cy="${y}" r="11.5" fill="url(#zorbit-glove)"/>` +
    `<ellipse cx="${x - 3}" cy="${y - 4.5}" rx="5" ry="3.4" fill="#fff" opacity=".34"/></g>`
  )
}

export function mascotLeg(side: Side): string {
  // `x` is the axis of the leg, and the shoe starts 14 to the left of it on both sides. So the
  // shoes point the same way instead of mirroring each other.
  const [x, foot] = side === 'l' ? [84, 70] : [124, 110]
  return (
    `<g class="leg leg-${side}"><rect x="${x - 8.5}" y="146" width="17" height="52" rx="8.5" fill="url(#zorbit-limb)"/>` +
    `<rect x="${x - 5.4}" y="150" width="4" height="42" rx="2" fill="#98A4C6" opacity=".3"/>` +
    `<g class="foot foot-${side}"><path d="M${foot} 190h20a14 9 0 0 1 14 9v3a4 4 0 0 1-4 4h-30a4 4 0 0 1-4-4v-8a4 4 0 0 1 4-4z" fill="url(#zorbit-glove)"/>` +
    `<path d="M${foot + 2} 193h17" stroke="#fff" stroke-width="2.4" stroke-linecap="round" opacity=".2"/></g></g>`
  )
}

/** The hub lies in a group of its own, so that it can spin. */
export function mascotWheel(className: string, cx: number, cy: number, r: number): string {
  const hub = 0.56 * r
  // Three holes, a third of a turn apart. For a radius of 7 the hub measures 3.92, and the holes
  // lie about 2.2 from the centre.
  const holes = [0, 1, 2].map((k) => {
    const angle = (2 * Math.PI * k) / 3 - 0.6
    const x = cx + 0.56 * hub * Math.cos(angle)
    const y = cy + 0.56 * hub * Math.sin(angle)
    return `<circle cx="${short(x)}" cy="${short(y)}" r="${short(0.13 * r)}" fill="#39426A"/>`
  })
  return (
    `<circle cx="${cx}" cy="${cy}" r="${r}" fill="#12172A"/>` +
    `<circle cx="${cx}" cy="${cy}" r="${short(r - 1.6)}" fill="none" stroke="#39426A" stroke-width="1.3" opacity=".8"/>` +
    `<path d="M${short(cx - 0.74 * r)} ${short(cy - 0.46 * r)}a${r} ${r} 0 0 1 ${short(0.86 * r)} ${short(-0.3 * r)}" fill="none" stroke="#8B98BC" stroke-width="1.5" opacity=".3"/>` +
    `<g class="${className}"><circle cx="${cx}" cy="${cy}" r="${short(hub)}" fill="#9FB4CE" stroke="#5C688C" stroke-width="1.2"/>` +
    `${holes.join('')}<circle cx="${cx}" cy="${cy}" r="${short(0.17 * r)}" fill="#39426A"/></g>`
  )
}

/** A lattice between two points; `w` is half its width, `n` the number of its bays. */
export function mascotTruss(x1: number, y1: number, x2: number, y2: number, w: number, n: number): string {
  // The 1 avoids a division by zero where both points coincide.
  const length = Math.hypot(x2 - x1, y2 - y1) || 1
  // The point at the fraction `f` of the way, moved by `w` to one side at a right angle. For the
  // dolly, from 56 212 to 150 212 with `w` 3.5, side 1 lies at y 215.5 and side -1 at 208.5.
  const at = (f: number, side: number) =>
    `${short(x1 + (x2 - x1) * f - ((y2 - y1) / length) * side * w)} ${short(y1 + (y2 - y1) * f + ((x2 - x1) / length) * side * w)}`
  const line = (from: string, to: string) => `M${from}L${to}`
  // One post more than bays, and a diagonal in each bay. The side alternates, so each diagonal
  // starts where the last one ended. `n` must be at least 1, since 0 / 0 would write NaN into the
  // path.
  const lattice = Array.from({ length: n + 1 }, (_, k) => {
    const side = k % 2 ? -1 : 1
    return line(at(k / n, -1), at(k / n, 1)) + (k < n ? line(at(k / n, side), at((k + 1) / n, -side)) : '')
  })
  const rail = line(at(0, -1), at(1, -1))
  return (
    `<path d="${lattice.join('')}" fill="none" stroke="#5D688A" stroke-width="3" stroke-linecap="round"/>` +
    `<path d="${rail}${line(at(0, 1), at(1, 1))}" fill="none" stroke="#8A97B4" stroke-width="5.4" stroke-linecap="round"/>` +
    `<path d="${rail}" fill="none" stroke="#C9D3E6" stroke-width="1.5" stroke-linecap="round" opacity=".4"/>`
  )
}

export const mascotLensGlareSvg = (x: number): string =>
  `<path d="M${x - 12} 111L${x - 1} 86L${x + 4} 86L${x - 7} 111Z" fill="#fff" opacity=".8"/>` +
  `<path d="M${x + 4} 104L${x + 11} 90L${x + 13.5} 90L${x + 6.5} 104Z" fill="#fff" opacity=".6"/>`

type Mouth = Pick<MascotParameters, 'mw' | 'mCurve' | 'mThick' | 'mSkew'>

/**
 * Two curves between the same corners, closed to a shape. `mw` is half the width, and a positive
 * `mSkew` lowers the left corner and lifts the right one. The minimum of 4.2 keeps a shut mouth
 * visible as a thin line. A quadratic curve goes only halfway to its control point, so an `mThick`
 * of 10 opens the middle by 5.
 */
export function mascotMouthPath({ mw, mCurve, mThick, mSkew }: Mouth): string {
  const left = `${102 - mw} ${122 + mSkew}`
  const right = `${102 + mw} ${122 - mSkew}`
  const upper = 122 + mCurve
  return `M${left}Q102 ${upper} ${right}Q102 ${upper + Math.max(4.2, mThick)} ${left}Z`
}

/** A lid above 0 gives a happily closed eye. */
export function mascotEyeArcPath(x: number, lid: number): string {
  // The ends jump from 97 to 104 as soon as the lid leaves 0. Nobody sees this, as `drawing.ts`
  // hides the arc up to 0.5. At 1 the control point is at 81, so the arc peaks at 92.5.
  const y = 100 + (lid > 0 ? 4 : -3)
  return `M${x - 13} ${y}Q${x} ${97 - 16 * lid} ${x + 13} ${y}`
}
