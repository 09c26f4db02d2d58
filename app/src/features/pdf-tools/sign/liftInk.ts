/**
 * Clear pixels around the strokes, on each side.
 */
const margin = 6

/**
 * A signature without its paper, cut to its strokes: so it can stand on a line, also when it was photographed. Null for
 * an empty sheet.
 */
export async function liftInk(url: string): Promise<{ url: string; aspect: number } | null> {
  const image = new Image()
  image.src = url
  await image.decode()
  const canvas = document.createElement('canvas')
  canvas.width = image.naturalWidth
  canvas.height = image.naturalHeight
  const context = canvas.getContext('2d', { willReadFrequently: true })
  if (!context) return null
  // Transparent parts of a picture would otherwise read as black, and so as ink.
  context.fillStyle = 'white'
  context.fillRect(0, 0, canvas.width, canvas.height)
  context.drawImage(image, 0, 0)
  const pixels = context.getImageData(0, 0, canvas.width, canvas.height)
  const { data, width, height } = pixels
  const lightOf = (place: number) =>
    ((data[place] ?? 0) * 3 + (data[place + 1] ?? 0) * 6 + (data[place + 2] ?? 0)) / 10

  // Most of the picture is paper, lit as it was.
  const counts = new Uint32Array(256)
  for (let place = 0; place < data.length; place += 4) {
    const light = Math.round(lightOf(place))
    counts[light] = (counts[light] ?? 0) + 1
  }
  let paper = 0
  let seen = 0
  // Walks up from black until half of the pixels are counted, which lands just above the median
  // brightness.
  while (paper < 255 && seen < (width * height) / 2) seen += counts[paper++] ?? 0

  let left = width
  let top = height
  let right = 0
  let bottom = 0
  for (let place = 0; place < data.length; place += 4) {
    // With paper at 200, a brightness of 160 or more is clear, 100 or less is full ink, and 130 is
    // half. The soft range keeps the edges of strokes smooth.
    const ink = Math.max(0, Math.min(1, (paper * 0.8 - lightOf(place)) / (paper * 0.3)))
    data[place + 3] = ink * 255
    if (ink < 0.5) continue
    const x = (place / 4) % width
    const y = Math.floor(place / 4 / width)
    left = Math.min(left, x)
    // Right and bottom lie one past the last pixel, so that differences are sizes.
    right = Math.max(right, x + 1)
    top = Math.min(top, y)
    bottom = Math.max(bottom, y + 1)
  }
  // No pixel reached half ink, so the bounds never moved.
  if (right <= left) return null
  // Resizing empties the canvas, but `pixels` holds its own copy, which is put back shifted so
  // that only the strokes and their margin fit.
  canvas.width = right - left + 2 * margin
  canvas.height = bottom - top + 2 * margin
  context.putImageData(pixels, margin - left, margin - top)
  return { url: canvas.toDataURL('image/png'), aspect: canvas.height / canvas.width }
}
