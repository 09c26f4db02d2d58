export interface Corner {
  x: number
  y: number
}
/** Upper left, upper right, lower right, lower left. */
export type Corners = readonly [Corner, Corner, Corner, Corner]

/** Where each point of a unit square lies within four corners seen at a slant; null for corners that span no area. */
export function mapToCorners([a, b, c, d]: Corners): ((x: number, y: number) => Corner) | null {
  const rightX = b.x - c.x
  const rightY = b.y - c.y
  const leftX = d.x - c.x
  const leftY = d.y - c.y
  const slantX = a.x - b.x + c.x - d.x
  const slantY = a.y - b.y + c.y - d.y
  const area = rightX * leftY - leftX * rightY
  if (Math.abs(area) < 1e-6) return null
  const g = (slantX * leftY - leftX * slantY) / area
  const h = (rightX * slantY - slantX * rightY) / area
  return (x, y) => {
    const depth = g * x + h * y + 1
    return {
      x: ((b.x - a.x + g * b.x) * x + (d.x - a.x + h * d.x) * y + a.x) / depth,
      y: ((b.y - a.y + g * b.y) * x + (d.y - a.y + h * d.y) * y + a.y) / depth,
    }
  }
}

const mostPixels = 2000

/** The part of a photo between four corners (as shares of its size), as a picture of the given size. */
export function stretchScan(
  photo: HTMLImageElement,
  corners: Corners,
  { width, height }: { width: number; height: number },
): string | null {
  const map = mapToCorners(corners)
  const scale = Math.min(1, mostPixels / Math.max(photo.naturalWidth, photo.naturalHeight))
  const canvas = document.createElement('canvas')
  canvas.width = Math.round(photo.naturalWidth * scale)
  canvas.height = Math.round(photo.naturalHeight * scale)
  const context = canvas.getContext('2d', { willReadFrequently: true })
  if (!map || !context) return null
  context.drawImage(photo, 0, 0, canvas.width, canvas.height)
  const source = context.getImageData(0, 0, canvas.width, canvas.height)
  const from = new Uint32Array(source.data.buffer)
  const result = new ImageData(width, height)
  const to = new Uint32Array(result.data.buffer).fill(0xffffffff)
  for (let row = 0; row < height; row++) {
    for (let column = 0; column < width; column++) {
      const { x, y } = map((column + 0.5) / width, (row + 0.5) / height)
      if (x < 0 || x >= 1 || y < 0 || y >= 1) continue
      const at = Math.floor(y * source.height) * source.width + Math.floor(x * source.width)
      to[row * width + column] = from[at] ?? 0xffffffff
    }
  }
  canvas.width = width
  canvas.height = height
  context.putImageData(result, 0, 0)
  return canvas.toDataURL('image/jpeg', 0.6)
}
