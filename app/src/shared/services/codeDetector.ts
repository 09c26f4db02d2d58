/** What a frame of the camera says: the text of each code in it. */
export interface CodeDetector {
  detect: (video: HTMLVideoElement) => Promise<{ rawValue: string }[]>
}
interface BrowserDetector {
  new (options: { formats: string[] }): CodeDetector
  getSupportedFormats: () => Promise<string[]>
}

/**
 * What stands on labels of gear: QR codes, and the bar codes that houses and makers print. Each with its name in
 * browsers and in the reader that comes with the application.
 */
const wantedFormats = {
  qr_code: 'QRCode',
  data_matrix: 'DataMatrix',
  code_128: 'Code128',
  code_39: 'Code39',
  code_93: 'Code93',
  ean_13: 'EAN13',
  ean_8: 'EAN8',
  upc_a: 'UPCA',
  itf: 'ITF',
} as const

/** Labels fill the view, so a larger picture takes longer and says no more. */
const longestSide = 1280

/** The browser's own reader, else the application's: iPhones, Firefox and Chrome on Windows have none. */
export async function openCodeDetector(): Promise<CodeDetector> {
  const Detector = (globalThis as { BarcodeDetector?: BrowserDetector }).BarcodeDetector
  const supported = (await Detector?.getSupportedFormats()) ?? []
  const formats = Object.keys(wantedFormats).filter((format) => supported.includes(format))
  if (Detector && formats.length) return new Detector({ formats })
  return openOwnDetector()
}

async function openOwnDetector(): Promise<CodeDetector> {
  const [{ prepareZXingModule, readBarcodes }, { default: wasmUrl }] = await Promise.all([
    import('zxing-wasm/reader'),
    import('zxing-wasm/reader/zxing_reader.wasm?url'),
  ])
  // Without an address of its own the package asks a foreign server for this file.
  await prepareZXingModule({ overrides: { locateFile: () => wasmUrl }, fireImmediately: true })
  const canvas = document.createElement('canvas')
  const context = canvas.getContext('2d', { willReadFrequently: true })
  return {
    detect: async (video) => {
      const scale = Math.min(1, longestSide / Math.max(video.videoWidth, video.videoHeight))
      canvas.width = Math.round(video.videoWidth * scale)
      canvas.height = Math.round(video.videoHeight * scale)
      if (!context || !canvas.width || !canvas.height) return []
      context.drawImage(video, 0, 0, canvas.width, canvas.height)
      const codes = await readBarcodes(context.getImageData(0, 0, canvas.width, canvas.height), {
        formats: Object.values(wantedFormats),
      })
      return codes.map(({ text }) => ({ rawValue: text }))
    },
  }
}
