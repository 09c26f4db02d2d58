/*
 * Paints a leader in layers: ground and test marks, then the frame lines, then arrows and words.
 * layOutLeader finds all places beforehand, on a picture 1920 wide, and the first and last layers
 * are scaled up from there. drawFrameLines counts in pixels of the picture, so it has to run
 * between the two scaled blocks and not within one. The ground fills the whole picture and must
 * come first.
 */
import { drawFrameLines } from './drawFrameLines'
import type { Leader, LeaderPictures, LeaderText } from './leader'
import { type Area, designWidth, layOutLeader, lineHeight } from './leaderLayout'
import { drawDimensionArrow, drawResolutionScale, drawSiemensStar } from './marks'
import { fontOf, onItsOwn, type Surface } from './surface'

const arrowText = 24

/**
 * Draws a leader in pixels of the picture. Where the file has fewer, `pixel` says how many of them make one of its own:
 * the resolution scales count those.
 */
export function drawLeader(
  surface: Surface,
  leader: Leader,
  { logo, background }: LeaderPictures = {},
  pixel = 1,
): void {
  const { size, outlines } = leader
  const unit = size.width / designWidth
  const layout = layOutLeader(leader, Boolean(logo))
  onItsOwn(surface, () => {
    surface.scale(unit, unit)
    drawGround(surface, leader, layout.frame, background)
    // Scaling multiplies by `unit` again: on a picture 3840 wide, 1 / 2 = 0.5 here comes out as
    // one pixel.
    drawTests(surface, leader, layout, pixel / unit)
  })
  // With stars the cross is left out.
  drawFrameLines(surface, size, outlines, { centerMarker: leader.centerMarker && !leader.stars })
  onItsOwn(surface, () => {
    surface.scale(unit, unit)
    const { frame, arrowX, arrowY } = layout
    if (leader.arrows) {
      const [across, down] = leader.arrows
      drawDimensionArrow(surface, frame.left, arrowY, frame.right, arrowY, across, 'horizontal', arrowText)
      drawDimensionArrow(surface, arrowX, frame.top, arrowX, frame.bottom, down, 'vertical', arrowText)
    }
    if (background) {
      // White words are read on any picture then.
      surface.shadowColor = 'rgba(0, 0, 0, 0.7)'
      // A canvas doesn't scale the blur of shadows along with the drawing, so it is multiplied by
      // hand. The arrows are already drawn and get no shadow.
      surface.shadowBlur = 8 * unit
    }
    surface.fillStyle = '#fff'
    surface.textBaseline = 'alphabetic'
    drawHead(surface, leader, layout.head, logo)
    drawFacts(surface, leader, layout.facts)
  })
}

function drawGround(
  surface: Surface,
  { size, isGrey }: Leader,
  frame: Area,
  picture: ImageBitmap | undefined,
): void {
  const height = (size.height / size.width) * designWidth
  surface.fillStyle = isGrey ? '#808080' : '#000'
  surface.fillRect(0, 0, designWidth, height)
  if (picture) {
    // The larger scale covers the whole ground, and the clip cuts off the rest. A square picture
    // of 1000 on 1920 × 1080 is scaled by 1.92 and loses 420 at the top and at the bottom.
    const scale = Math.max(designWidth / picture.width, height / picture.height)
    const across = picture.width * scale
    const down = picture.height * scale
    surface.imageSmoothingQuality = 'high'
    onItsOwn(surface, () => {
      surface.beginPath()
      surface.rect(0, 0, designWidth, height)
      surface.clip()
      surface.drawImage(picture, (designWidth - across) / 2, (height - down) / 2, across, down)
    })
  } else if (isGrey) {
    surface.fillStyle = '#3a3a3a'
    surface.fillRect(frame.left, frame.top, frame.right - frame.left, frame.bottom - frame.top)
  }
}

/**
 * In lengths of the 1920 wide layout. Stars with a smaller radius and scales with a smaller side
 * are left out.
 */
const smallestStar = 20

/** The large star stands in the middle of the frame, unless the words leave more room beside it. */
function drawTests(
  surface: Surface,
  { stars, hasScales }: Leader,
  { free, frame }: { free: Area; frame: Area },
  pixel: number,
): void {
  const width = free.right - free.left
  const height = free.bottom - free.top
  const middle = (frame.top + frame.bottom) / 2
  const roomAround = Math.min(middle - free.top, free.bottom - middle)
  // The middle of the frame is kept while its nearer side has at least 30% of the free height;
  // otherwise the star moves to the middle of the free area.
  const cy = roomAround >= height * 0.3 ? middle : (free.top + free.bottom) / 2
  const isBeside = (frame.left + frame.right) / 2 + width * 0.3 > free.right
  const cx = isBeside ? (free.left + free.right) / 2 : (frame.left + frame.right) / 2
  // The distance to the nearest edge of the free area. It is negative where the words overlap that
  // area, and then the radius fails the test below.
  const room = Math.min(cy - free.top, free.bottom - cy, cx - free.left, free.right - cx)
  const radius = Math.min(room * 0.9, Math.max(width, height) * 0.13)
  if (stars && radius >= smallestStar) drawSiemensStar(surface, cx, cy, radius)

  // Each corner star touches two edges of the free area, its centre being one radius away from
  // both.
  const small = Math.min(width, height) * 0.12
  if (stars === 5 && small >= smallestStar) {
    for (const x of [free.left + small, free.right - small]) {
      for (const y of [free.top + small, free.bottom - small]) drawSiemensStar(surface, x, y, small)
    }
  }

  // Four rows, 1.2 sides apart, are 3 × 1.2 + 1 = 4.6 sides high, so starting 2.3 above `cy`
  // centres them. Two squares, the second 1.7 to the right, make the width of 2.7. Below a free
  // height of 160 the side is under 20 and the scales are dropped.
  const side = Math.min(44, height / 8)
  const scaleWidth = side * 2.7
  const x = cx + (stars ? radius : 0) + side
  if (hasScales && side >= smallestStar && x + scaleWidth < free.right)
    drawResolutionScale(surface, { x, y: cy - side * 2.3, side, pixel })
}

/** One line of several sizes. Too long a line becomes smaller, never narrower. */
function drawCentered(
  surface: Surface,
  texts: readonly LeaderText[],
  { x, y, width, weight }: { x: number; y: number; width: number; weight?: string },
): void {
  // Measuring leaves the font set on the surface, and the drawing loop below relies on that.
  const widthOf = ({ text, size }: LeaderText) => {
    surface.font = fontOf(size, weight)
    return surface.measureText(text).width
  }
  const total = texts.reduce((sum, text) => sum + widthOf(text), 0)
  // An empty line has a total of 0, which gives Infinity and so a factor of 1.
  const shrink = Math.min(1, width / total)
  surface.textAlign = 'left'
  let left = x - (total * shrink) / 2
  for (const { text, size } of texts) {
    const fitting = { text, size: size * shrink }
    const own = widthOf(fitting)
    surface.fillText(text, left, y)
    left += own
  }
}

function drawHead(
  surface: Surface,
  { title, subtitle }: Leader,
  { left, right, top, bottom }: Area,
  logo: ImageBitmap | undefined,
): void {
  let margin = 0
  if (logo) {
    // The logo fills the height of the head but takes no more than a quarter of its width.
    const scale = Math.min((bottom - top) / logo.height, (right - left) / 4 / logo.width)
    const across = logo.width * scale
    const down = logo.height * scale
    surface.imageSmoothingQuality = 'high'
    surface.drawImage(logo, left, (top + bottom - down) / 2, across, down)
    margin = across + 24
  }
  // The logo stands on the left, but its margin counts on both sides, so that the words stay in
  // the middle: a logo 100 wide takes 2 × 124 from them.
  const place = { x: (left + right) / 2, width: Math.max(1, right - left - 2 * margin) }
  // Each comma takes the size of the text after it.
  const below = subtitle.flatMap((text, index) => (index ? [{ text: ', ', size: text.size }, text] : [text]))
  const sizeBelow = Math.max(0, ...below.map(({ size }) => size))
  const words = lineHeight(title?.size ?? 0) + lineHeight(sizeBelow)
  // Both lines are centred as one block. A missing title has a height of 0, so the subtitle moves
  // up.
  const start = (top + bottom - words) / 2
  if (title) drawCentered(surface, [title], { ...place, y: start + title.size, weight: 'bold' })
  if (below.length)
    drawCentered(surface, below, { ...place, y: start + lineHeight(title?.size ?? 0) + sizeBelow })
}

function drawFacts(
  surface: Surface,
  { facts }: Leader,
  place: { left: number; right: number; top: number; columns: number; rowHeight: number },
): void {
  const width = (place.right - place.left) / place.columns
  surface.textAlign = 'left'
  for (const [index, { label, text, size }] of facts.entries()) {
    const x = place.left + (index % place.columns) * width
    // The baseline lies at three quarters of the row: with rows 28 high, the first is 21 below the
    // top. Facts fill row after row, not column after column.
    const y = place.top + (Math.floor(index / place.columns) + 0.75) * place.rowHeight
    const widths = (scale: number) => {
      surface.font = fontOf(size * scale)
      const ownLabel = surface.measureText(`${label} `).width
      surface.font = fontOf(size * scale, 'bold')
      return [ownLabel, surface.measureText(text).width] as const
    }
    const [full, fullText] = widths(1)
    // At least 16 stay free between two columns.
    const scale = Math.min(1, (width - 16) / (full + fullText))
    const [labelWidth] = widths(scale)
    // The text comes before its label because `widths` has just left the bold font of this scale
    // on the surface.
    surface.fillText(text, x + labelWidth, y)
    surface.font = fontOf(size * scale)
    surface.fillText(label, x, y)
  }
}
