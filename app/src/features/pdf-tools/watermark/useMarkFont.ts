import { useEffect } from 'react'
import { reportWarn } from '@/shared/services/logger'

const name = 'PDF Ubuntu'
/** The files that are written into PDFs: addresses of their own would bring each font to the device twice. */
const fonts = {
  400: () => import('@expo-google-fonts/ubuntu/400Regular/Ubuntu_400Regular.ttf?inline'),
  700: () => import('@expo-google-fonts/ubuntu/700Bold/Ubuntu_700Bold.ttf?inline'),
}
const wanted = new Set<number>()

export const markFont = `"${name}", sans-serif`

async function loadFont(weight: keyof typeof fonts): Promise<void> {
  const { default: dataUrl } = await fonts[weight]()
  const font = new FontFace(name, `url(${dataUrl})`, { weight: `${weight}` })
  document.fonts.add(await font.load())
}

/** The font that files get, for showing them as they will be. */
export function useMarkFont(weight: keyof typeof fonts = 700): string {
  useEffect(() => {
    if (wanted.has(weight)) return
    wanted.add(weight)
    loadFont(weight).catch((error) =>
      reportWarn({ message: 'The font of PDFs is missing', error, source: 'useMarkFont' }),
    )
  }, [weight])
  return markFont
}
