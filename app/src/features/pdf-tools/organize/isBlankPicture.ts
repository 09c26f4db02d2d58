/** Holes and the scanner's shadow lie here, as shares of the width and the height. */
const sideMargin = 0.08
const endMargin = 0.04
/** How far a color has to be from the paper's. What shines through from the back stays below. */
const leastContrast = 40
/** Whatever is darker is a picture, and no paper. */
const darkestPaper = 150
/** Writing is dense where it stands, however little there is; a speck of dust covers less of its square. */
const squaresAcross = 30
const mostInk = 0.05

type Pixels = Pick<ImageData, 'data' | 'width' | 'height'>

/** The color that most of the page has, one channel at a time. */
function medianOf({ data }: Pixels, channel: number): number {
  const counts = new Uint32Array(256)
  for (let index = channel; index < data.length; index += 4) {
    const value = data[index] ?? 0
    counts[value] = (counts[value] ?? 0) + 1
  }
  let seen = 0
  return counts.findIndex((count) => {
    seen += count
    return seen >= data.length / 8
  })
}

/** Whether a drawn page is paper alone: without a line of writing, a signature or a stamp. */
export function isBlankPicture(picture: Pixels): boolean {
  const { data, width, height } = picture
  const paper = [0, 1, 2].map((channel) => medianOf(picture, channel))
  if (paper.some((value) => value < darkestPaper)) return false
  const isInk = (index: number) =>
    paper.some((value, channel) => Math.abs((data[index + channel] ?? 0) - value) > leastContrast)
  const side = Math.max(1, Math.round(width / squaresAcross))
  const ink = new Map<number, number>()
  for (let y = Math.round(height * endMargin); y < height * (1 - endMargin); y++) {
    for (let x = Math.round(width * sideMargin); x < width * (1 - sideMargin); x++) {
      if (!isInk((y * width + x) * 4)) continue
      const square = Math.floor(y / side) * width + Math.floor(x / side)
      const count = (ink.get(square) ?? 0) + 1
      if (count > side * side * mostInk) return false
      ink.set(square, count)
    }
  }
  return true
}
