/*
 * Lists the things that can be put on a plan, each with its usual size in metres and a function
 * that draws it from above. The functions work around the origin in canvas units, so a thing can
 * be placed and turned about its middle. Small helpers make the outlines that several things
 * share, and whatever is peculiar to one thing is drawn in its own entry. Both lists end up in one
 * map, through which other code finds a thing by its id.
 */
import { disc, rect, type SymbolShape, shape, spread } from '@/data/lighting/symbols'

export interface Thing {
  /**
   * Nodes keep this id in their properties and translations use it in their key, so renaming one
   * leaves existing nodes without their thing. It has to be unique across both lists.
   */
  id: string
  /**
   * Passed to the translation function together with the key, as the text to fall back on.
   */
  label: string
  /** Metres. */
  width: number
  /**
   * Measured along y. A car is 1.8 wide and 4.4 deep, so it stands lengthwise up and down the
   * plan.
   */
  depth: number
  /** Draws the thing's lines within a box of this size in canvas units. */
  draw: (w: number, h: number) => SymbolShape[]
}

const line = (d: string) => shape('thingLine', d)
/**
 * Starts at minus half of each size, which puts the middle at the origin. The lines of the other
 * helpers rely on the same middle.
 */
const body = (w: number, h: number, corner = 2) => rect('thing', -w / 2, -h / 2, w, h, corner)
const box = (w: number, h: number) => [body(w, h)]
const crossed = (w: number, h: number) => [
  body(w, h),
  line(`M${-w / 2} ${-h / 2}L${w / 2} ${h / 2}M${w / 2} ${-h / 2}L${-w / 2} ${h / 2}`),
]
/**
 * The line runs up one side, along the back and down the other, and stays open at positive y, so
 * an unturned seat faces that way. Its insets of 4 and 6 are canvas units and don't grow with the
 * seat.
 */
const seat = (w: number, h: number) => [
  body(w, h, 4),
  line(`M${-w / 2 + 4} ${h / 2}V${-h / 2 + 6}H${w / 2 - 4}V${h / 2}`),
]
/**
 * Takes the shorter side, so the disc never reaches out of its box.
 */
const round = (w: number, h: number) => [disc('thing', 0, 0, Math.min(w, h) / 2)]
/**
 * Without a `draw` of its own a thing becomes a plain rectangle, as the table does.
 */
const thing = (
  id: string,
  label: string,
  width: number,
  depth: number,
  draw: Thing['draw'] = box,
): Thing => ({
  id,
  label,
  width,
  depth,
  draw,
})

/** What stands in a room, in its usual size. */
export const furniture: readonly Thing[] = [
  thing('table', 'Table', 1.6, 0.9),
  thing('round_table', 'Round table', 1.1, 1.1, round),
  thing('chair', 'Chair', 0.45, 0.5, (w, h) => [body(w, h, 3), line(`M${-w / 2} ${-h / 2 + 4}H${w / 2}`)]),
  thing('sofa', 'Sofa', 2, 0.9, (w, h) => [...seat(w, h), line(`M0 ${-h / 2 + 6}V${h / 2}`)]),
  thing('armchair', 'Armchair', 0.9, 0.9, seat),
  thing('bed', 'Bed', 1.6, 2, (w, h) => [
    body(w, h, 3),
    ...[-1, 1].map((side) => rect('thingLine', (side * w) / 4 - w / 5, -h / 2 + 5, w * 0.4, h * 0.18, 3)),
    line(`M${-w / 2} ${-h * 0.18}H${w / 2}`),
  ]),
  thing('desk', 'Desk', 1.4, 0.7, (w, h) => [body(w, h), line(`M${w / 5} ${-h / 2}V${h / 2}`)]),
  thing('storage', 'Cupboard', 1.2, 0.5, crossed),
  thing('shelf', 'Shelf', 1, 0.35, (w, h) => [
    body(w, h),
    ...spread(3, -w / 4, w / 4, (x) => line(`M${x} ${-h / 2}V${h / 2}`)),
  ]),
  thing('television', 'Television', 1.2, 0.15),
  thing('sink', 'Sink', 0.6, 0.5, (w, h) => [body(w, h), disc('thingLine', 0, 2, Math.min(w, h) * 0.3)]),
  thing('toilet', 'Toilet', 0.4, 0.65, (w, h) => [
    rect('thing', -w / 2, -h / 2, w, h * 0.28, 2),
    rect('thing', -w * 0.42, -h * 0.2, w * 0.84, h * 0.7, w * 0.42),
  ]),
  thing('bathtub', 'Bathtub', 1.7, 0.75, (w, h) => [
    body(w, h, 4),
    rect('thingLine', -w / 2 + 5, -h / 2 + 5, w - 10, h - 10, 12),
  ]),
  thing('shower', 'Shower', 0.9, 0.9, crossed),
  thing('refrigerator', 'Fridge', 0.6, 0.65, crossed),
  thing('stove', 'Stove', 0.6, 0.6, (w, h) => [
    body(w, h),
    ...[-1, 1].flatMap((x) => [-1, 1].map((y) => disc('thingLine', (x * w) / 4, (y * h) / 4, w * 0.14))),
  ]),
  thing('kitchen', 'Kitchen counter', 2.4, 0.6, (w, h) => [
    body(w, h),
    ...spread(3, -w / 4, w / 4, (x) => line(`M${x} ${-h / 2}V${h / 2}`)),
  ]),
  thing('piano', 'Piano', 1.5, 0.6, (w, h) => [body(w, h), line(`M${-w / 2} ${h / 5}H${w / 2}`)]),
  thing('plant', 'Plant', 0.5, 0.5, (w, h) => [
    ...round(w, h),
    line(`M0 0L${w * 0.3} ${-h * 0.2}M0 0L${-w * 0.3} ${-h * 0.2}M0 0V${h * 0.35}`),
  ]),
  thing('rug', 'Rug', 2, 1.4, (w, h) => [
    rect('thingLine', -w / 2, -h / 2, w, h, 0, { dash: [5, 4] }),
    rect('thingLine', -w / 2 + 6, -h / 2 + 6, w - 12, h - 12),
  ]),
]

const bar = (w: number) => shape('thingLine', `M${-w / 2} 0H${w / 2}`, { strokeWidth: 3 })
/**
 * Lines at a sixth of the depth on either side of the middle cut the box into three equal strips:
 * with a depth of 30 they lie at -5 and 5.
 */
const cases = (w: number, h: number) => [
  body(w, h),
  line(`M${-w / 2} ${-h / 6}H${w / 2}M${-w / 2} ${h / 6}H${w / 2}`),
]
const vehicle = (w: number, h: number) => [
  body(w, h, w * 0.2),
  line(`M${-w * 0.4} ${-h * 0.22}H${w * 0.4}M${-w * 0.4} ${h * 0.3}H${w * 0.4}`),
]
/**
 * The line at -0.3 of the depth parts off the front fifth, from -0.5 to -0.3. On a truck 9 metres
 * long that is 1.8 metres.
 */
const truck = (w: number, h: number) => [body(w, h), line(`M${-w / 2} ${-h * 0.3}H${w / 2}`)]

/** Grip and electric gear, vehicles and set dressing. */
export const props: readonly Thing[] = [
  thing('prop', 'Prop', 0.5, 0.5, crossed),
  thing('dolly', 'Dolly', 0.75, 1.5, (w, h) => [
    body(w, h, 3),
    ...[-1, 1].flatMap((x) =>
      [-1, 1].map((y) => rect('thing', (x * w) / 2 - 3, (y * h * 3) / 8 - 5, 6, 10, 1)),
    ),
    disc('thingLine', 0, 0, w * 0.22),
  ]),
  thing('track', 'Track', 0.62, 2.4, (w, h) => [
    shape('thingLine', `M${-w / 2} ${-h / 2}V${h / 2}M${w / 2} ${-h / 2}V${h / 2}`, { strokeWidth: 2.5 }),
    ...spread(7, -h / 2 + 4, h / 2 - 4, (y) => line(`M${-w / 2} ${y}H${w / 2}`)),
  ]),
  thing('crane', 'Crane', 0.8, 5, (w, h) => [
    body(w, h * 0.2),
    shape('thingLine', `M0 ${h * 0.1}V${-h / 2}M0 ${h * 0.1}V${h * 0.3}`, { strokeWidth: 3 }),
  ]),
  thing('slider', 'Slider', 1.2, 0.15, (w, h) => [body(w, h), rect('thing', -8, -h, 16, h * 2, 2)]),
  thing('video_village', 'Video village', 1.2, 0.8, (w, h) => [
    body(w, h),
    rect('thingLine', -w / 4, -h / 2 + 3, w / 2, 5),
  ]),
  thing('sound_cart', 'Sound cart', 0.8, 0.6, crossed),
  thing('boom', 'Boom', 0.2, 3, (_, h) => [
    shape('thingLine', `M0 ${h / 2}V${-h / 2}`, { strokeWidth: 2 }),
    disc('thing', 0, -h / 2, 5),
  ]),
  thing('apple_boxes', 'Apple boxes', 0.5, 0.3, cases),
  thing('truss', 'Truss', 3, 0.3, (w, h) => [
    shape('thingLine', `M${-w / 2} ${-h / 2}H${w / 2}M${-w / 2} ${h / 2}H${w / 2}`, {
      strokeWidth: 2.5,
      cap: 'round',
    }),
    ...spread(6, -w / 2 + w / 12, w / 2 - w / 12, (x) => x).map((x, index) => {
      // Turns the slope round from one bay to the next. The first diagonal runs from the upper
      // edge to the lower and the second back up, which makes a zigzag.
      const up = index % 2 ? 1 : -1
      // Half the width of a bay, as there are six of them. With a width of 150 this is 12.5, so
      // the diagonal around -62.5 runs from the end at -75 to -50.
      const bay = w / 12
      return shape('thingLine', `M${x - bay} ${(up * h) / 2}L${x + bay} ${(-up * h) / 2}`, {
        strokeWidth: 1.2,
        opacity: 0.85,
      })
    }),
    ...[-1, 1].map((side) =>
      shape('thingLine', `M${(side * w) / 2} ${-h / 2 - 2}V${h / 2 + 2}`, { strokeWidth: 3 }),
    ),
  ]),
  thing('polecat', 'Polecat', 2.4, 0.12, (w) => [
    bar(w),
    line('M-5 -5V5M5 -5V5'),
    disc('thing', -w / 2, 0, 4),
    disc('thing', w / 2, 0, 4),
  ]),
  thing('wall_spreader', 'Wall spreader', 3, 0.12, (w) => [
    shape('thingLine', `M${-w / 2} 0H${w / 2}`, { strokeWidth: 3.5 }),
    ...[-1, 1].map((side) => shape('thingLine', `M${(side * w) / 2} -8V8`, { strokeWidth: 3.5 })),
    line(`M${-w / 2 + 7} -4V4M${-w / 2 + 10} -4V4`),
  ]),
  thing('generator', 'Generator', 1.6, 0.8, crossed),
  thing('distro', 'Power distribution', 0.5, 0.4, (w, h) => [body(w, h), line('M3 -7L-3 1H3L-3 8')]),
  thing('car', 'Car', 1.8, 4.4, vehicle),
  thing('van', 'Van', 2, 5.5, truck),
  thing('truck', 'Truck', 2.5, 9, truck),
  thing('boat', 'Boat', 2.2, 6, (w, h) => [
    shape(
      'thing',
      `M${-w / 2} ${h / 2}V${-h * 0.05}Q${-w / 2} ${-h * 0.35} 0 ${-h / 2}Q${w / 2} ${-h * 0.35} ${w / 2} ${-h * 0.05}V${h / 2}z`,
    ),
    line(`M${-w / 2} ${h / 4}H${w / 2}M${-w / 2} 0H${w / 2}`),
  ]),
  thing('tree', 'Tree', 3, 3, (w, h) => [
    disc('thingLine', 0, 0, Math.min(w, h) / 2, { dash: [6, 4] }),
    disc('thing', 0, 0, 8),
  ]),
  thing('tent', 'Tent', 3, 3, crossed),
]

/**
 * Built once when the module loads. Should an id be in both lists, the entry of `props` would win,
 * because it comes later.
 */
const byId = new Map([...furniture, ...props].map((entry) => [entry.id, entry]))
/**
 * Takes `unknown` because ids come out of a node's loose properties. An id that no entry has gives
 * undefined, which callers must handle: the labeler falls back to a general name, and
 * `buildTemplate` leaves the thing out.
 */
export const findThing = (id: unknown): Thing | undefined => byId.get(String(id ?? ''))
