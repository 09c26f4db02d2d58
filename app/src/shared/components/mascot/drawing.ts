/*
 * Puts the figure together from the strings of `parts.ts` and gives back a `draw` that poses it.
 * The markup is written once per host; after that, frames change only attributes, through setters
 * that remember their last value. `draw` gets the whole state each time and adds the gaze to it,
 * so the same input gives the same picture. The gradients and the clip path are not in this
 * markup: the ids must exist in the page, as `defs.ts` provides them.
 */
import { door } from './motions'
import {
  mascotArm,
  mascotBarrel,
  mascotEye,
  mascotEyeArcPath,
  mascotLeg,
  mascotLensGlareSvg,
  mascotMouthPath,
  mascotTruss,
  mascotWheel,
} from './parts'
import type { MascotParameters } from './poses'

/** Where the eyes are, and the point on the ground from which the figure shrinks. */
const eyes = { l: 82, r: 122 }
/**
 * The soles in `parts.ts` end at y 206 too, so the two must change together.
 */
const ground = { x: 103, y: 206 }

const dolly =
  mascotTruss(56, 212, 150, 212, 3.5, 8) + mascotWheel('hub', 68, 221, 7) + mascotWheel('hub', 138, 221, 7)

/**
 * A second right eye, enlarged 1.42 times about its own centre and clipped to the lens. It has the
 * same classes as the eye beneath, so the setters move and close both together.
 */
const glass =
  '<path d="M147 101 176 98" stroke="#333C58" stroke-width="7" stroke-linecap="round"/>' +
  '<g clip-path="url(#zorbit-glass)"><path d="M98 76h48v48H98z" fill="var(--zorbit-body)"/>' +
  `<g transform="translate(122 100) scale(1.42) translate(-122 -100)">${mascotEye('r', eyes.r)}</g>` +
  `<g opacity=".22">${mascotLensGlareSvg(eyes.r)}</g></g>` +
  '<circle cx="122" cy="100" r="23" fill="none" stroke="#333C58" stroke-width="5.4"/>' +
  '<circle cx="122" cy="100" r="23" fill="none" stroke="#AEB9D6" stroke-width="1.6"/>'

/**
 * Comes first in the drawing, so the figure passes in front of it. It stands at x 103 + 58 = 161,
 * where `exit` takes the figure.
 */
const doorWay = `<g class="door" opacity="0" transform="translate(${ground.x + door.x} ${ground.y})">
<path d="M-26 0V-104h52V0z" fill="#12172A"/><path class="leaf" d="M-26 0V-104h52V0z" fill="var(--zorbit-glove)"/>
<path d="M-26 0V-104h52V0" fill="none" stroke="#5D688A" stroke-width="4" stroke-linejoin="round"/></g>`

/** A camera with a face, standing on the ground. */
const drawing = `<svg role="img" focusable="false" preserveAspectRatio="xMidYMax meet">${doorWay}
<ellipse class="shadow" rx="46" ry="5" fill="#000"/>
<g class="figure"><g class="dolly">${dolly}</g>${mascotLeg('l')}${mascotLeg('r')}
<g class="body">${mascotArm('l')}
<path d="M72 75V61a8 8 0 0 1 8-8h44a8 8 0 0 1 8 8v14" fill="none" stroke="var(--zorbit-body)" stroke-width="9" stroke-linejoin="round"/>
${mascotBarrel(158)}
<rect x="46" y="72" width="112" height="82" rx="16" fill="var(--zorbit-body)"/>
<rect x="46" y="72" width="112" height="82" rx="16" fill="url(#zorbit-shade)"/>
<circle cx="143" cy="72.5" r="5.4" fill="var(--zorbit-spark)"/>
<path d="M60 76.5h70" stroke="#fff" stroke-width="2.2" stroke-linecap="round" opacity=".2"/>
${mascotEye('l', eyes.l)}${mascotEye('r', eyes.r)}<path class="mouth" fill="#fff"/>
<g class="glass">${glass}</g>${mascotArm('r')}</g></g></svg>`

export interface MascotDrawing {
  root: SVGSVGElement
  draw: (figure: MascotParameters, gaze: { x: number; y: number }) => void
}

export function createMascotDrawing(host: HTMLElement): MascotDrawing {
  host.innerHTML = drawing
  const root = host.querySelector('svg') as SVGSVGElement
  const all = (selector: string) => [...root.querySelectorAll<SVGElement>(selector)]
  // Looks the elements up once and skips a value whose text is unchanged. Code that sets these
  // attributes elsewhere would go unnoticed here, and the next equal value would not correct it.
  const setAll = (selector: string, name: string) => {
    const elements = all(selector)
    let last = ''
    return (value: string | number) => {
      const text = String(value)
      if (text === last) return
      last = text
      for (const element of elements) element.setAttribute(name, text)
    }
  }
  const set = {
    figure: setAll('.figure', 'transform'),
    alpha: setAll('.figure', 'opacity'),
    body: setAll('.body', 'transform'),
    armL: setAll('.arm-l', 'transform'),
    armR: setAll('.arm-r', 'transform'),
    legL: setAll('.leg-l', 'transform'),
    legR: setAll('.leg-r', 'transform'),
    shadow: setAll('.shadow', 'transform'),
    shade: setAll('.shadow', 'opacity'),
    mouth: setAll('.mouth', 'd'),
    look: setAll('.pup, .cat, .cat2', 'transform'),
    ballL: setAll('.ball-l', 'opacity'),
    ballR: setAll('.ball-r', 'opacity'),
    arcL: setAll('.arc-l', 'd'),
    arcR: setAll('.arc-r', 'd'),
    lidL: setAll('.arc-l', 'opacity'),
    lidR: setAll('.arc-r', 'opacity'),
    finger: setAll('.finger-r', 'opacity'),
    glass: setAll('.glass', 'opacity'),
    dolly: setAll('.dolly', 'opacity'),
    door: setAll('.door', 'opacity'),
    leaf: setAll('.leaf', 'transform'),
  }
  return {
    root,
    draw: (f, gaze) => {
      const { x, y } = ground
      // Seen from the side the figure is thin, but never gone.
      const width = f.scale * (Math.abs(f.facing) < 0.08 ? 0.08 : f.facing)
      // Transforms apply from right to left: the ground point moves to the origin, is scaled
      // there, and moves to its place, so the feet stay down while the figure shrinks. A negative
      // width mirrors it.
      set.figure(`translate(${x + f.tx} ${y + f.hop}) scale(${width} ${f.scale}) translate(${-x} ${-y})`)
      set.alpha(f.alpha)
      // The arms lie inside the body group and follow its lift and tilt; the legs do not. The
      // pivots of the limbs below must match the shoulders and hips in `parts.ts`.
      set.body(`translate(0 ${f.lift}) rotate(${f.tilt} 102 150)`)
      set.armL(`rotate(${f.armL} 52 120)`)
      set.armR(`rotate(${f.armR} 152 128)`)
      set.legL(`rotate(${f.legL} 84 150)`)
      set.legR(`rotate(${f.legR} 124 150)`)
      // The shadow lies outside the figure group, so it repeats the sideways move and the scale.
      // It leaves out `hop`, which keeps it on the ground during a jump.
      set.shadow(`translate(${x + f.tx} ${y + 3}) scale(${f.shsc * f.scale})`)
      // Fades with the figure and is gone on the dolly. At the top of a jump `shop` is 0.37, which
      // gives 0.13 × 0.37 ≈ 0.048.
      set.shade(0.13 * f.shop * f.alpha * (1 - f.dolly))
      set.mouth(mascotMouthPath(f))
      // Two decimals let the setter skip shifts too small to see.
      set.look(`translate(${(f.lookX + gaze.x).toFixed(2)} ${(f.lookY + gaze.y).toFixed(2)})`)
      for (const [side, lid] of [
        ['L', f.lidL],
        ['R', f.lidR],
      ] as const) {
        // Ball and arc swap at once when the lid passes 0.5; there is no blend between them.
        const isClosed = lid > 0.5
        set[`ball${side}`](isClosed ? 0 : 1)
        set[`lid${side}`](isClosed ? 1 : 0)
        set[`arc${side}`](mascotEyeArcPath(side === 'L' ? eyes.l : eyes.r, lid))
      }
      set.finger(f.finger)
      set.glass(f.glass)
      set.dolly(f.dolly)
      set.door(f.doorFade)
      // Narrows the leaf towards its edge at x -26, as if hinged there. Fully open, the scale is
      // 0.15 and the other edge moves from 26 to -18.2.
      set.leaf(`translate(-26 0) scale(${1 - 0.85 * f.doorOpen} 1) translate(26 0)`)
    },
  }
}
