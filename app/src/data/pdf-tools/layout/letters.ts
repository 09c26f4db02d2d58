/** A place in points, downwards from the page's upper left corner. */
export interface Box {
  left: number
  top: number
  right: number
  bottom: number
}

export interface Look {
  size: number
  font: string
  bold: boolean
  italics: boolean
  /** "#RRGGBB"; black is left out. */
  color?: string
  link?: string
  script?: 'sup' | 'sub'
}

export interface Letter extends Box {
  text: string
  /** Where the line stands that the letter is written on. */
  base: number
  look: Look
  /** Letters that a program wrote at once have the same number. */
  run?: number
}

/** A thin line, or the edge of something. */
export interface Rule extends Box {
  isUpright: boolean
}

export interface PagePicture extends Box {
  /** The picture's object; null: as the page shows it, which may be turned, or drawn of many shapes. */
  object: number | null
}

export interface PageFacts {
  width: number
  height: number
  letters: Letter[]
  /** Text that runs upwards or downwards, each direction as if it were turned upright. */
  turned: Letter[][]
  rules: Rule[]
  pictures: PagePicture[]
  /** Shapes with curves, which no table or paragraph can hold. */
  drawings: Box[]
}

export const surround = (boxes: readonly Box[]): Box => ({
  left: boxes.reduce((least, { left }) => Math.min(least, left), Number.POSITIVE_INFINITY),
  top: boxes.reduce((least, { top }) => Math.min(least, top), Number.POSITIVE_INFINITY),
  right: boxes.reduce((most, { right }) => Math.max(most, right), Number.NEGATIVE_INFINITY),
  bottom: boxes.reduce((most, { bottom }) => Math.max(most, bottom), Number.NEGATIVE_INFINITY),
})

/** Boxes that meet, directly or by others; so many points are no gap. */
export function groupTouching<Member extends Box>(boxes: readonly Member[], slack: number): Member[][] {
  const touch = (a: Box, b: Box) =>
    a.left <= b.right + slack &&
    b.left <= a.right + slack &&
    a.top <= b.bottom + slack &&
    b.top <= a.bottom + slack
  const groups: { box: Box; members: Member[] }[] = []
  for (const box of boxes) {
    const met = groups.filter(
      (group) => touch(group.box, box) && group.members.some((other) => touch(other, box)),
    )
    const members = [box, ...met.flatMap((group) => group.members)]
    for (const group of met) groups.splice(groups.indexOf(group), 1)
    groups.push({ box: surround(members), members })
  }
  return groups.map((group) => group.members)
}

/** Whether the middle of one lies within the other. */
export const holds = (outer: Box, { left, top, right, bottom }: Box): boolean => {
  const x = (left + right) / 2
  const y = (top + bottom) / 2
  return x >= outer.left && x <= outer.right && y >= outer.top && y <= outer.bottom
}
