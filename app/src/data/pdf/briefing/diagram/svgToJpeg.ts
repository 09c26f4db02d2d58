/** Paints an SVG on white and answers it as a JPEG. */
export async function svgToJpeg(svg: string, quality = 0.92, scale = 2): Promise<Blob> {
  // The browser holds the data behind this address until it is revoked, which the `finally` does
  // after a failure too.
  const address = URL.createObjectURL(new Blob([svg], { type: 'image/svg+xml;charset=utf-8' }))
  try {
    const image = await loadImage(address)
    const canvas = document.createElement('canvas')
    // At the default scale a drawing of 900 × 500 becomes 1800 × 1000 pixels.
    canvas.width = image.width * scale
    canvas.height = image.height * scale
    const drawing = canvas.getContext('2d')
    if (!drawing) throw new Error('This browser cannot draw pictures')
    // JPEG has no transparency, so the ground must be painted before the drawing.
    drawing.fillStyle = '#ffffff'
    drawing.fillRect(0, 0, canvas.width, canvas.height)
    drawing.drawImage(image, 0, 0, canvas.width, canvas.height)
    // toBlob answers through a callback; awaiting it here keeps the `finally` back until the
    // picture is finished.
    return await new Promise((resolve, reject) => {
      canvas.toBlob(
        (blob) => (blob ? resolve(blob) : reject(new Error('Canvas toBlob returned null'))),
        'image/jpeg',
        quality,
      )
    })
  } finally {
    URL.revokeObjectURL(address)
  }
}

function loadImage(address: string): Promise<HTMLImageElement> {
  return new Promise((resolve, reject) => {
    const image = new Image()
    image.onload = () => resolve(image)
    image.onerror = () => reject(new Error('Failed to load SVG as image'))
    image.src = address
  })
}
