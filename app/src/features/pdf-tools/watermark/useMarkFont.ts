import regularUrl from '@expo-google-fonts/ubuntu/400Regular/Ubuntu_400Regular.ttf?url'
import boldUrl from '@expo-google-fonts/ubuntu/700Bold/Ubuntu_700Bold.ttf?url'
import { useEffect } from 'react'
import { reportWarn } from '@/shared/services/logger'

const name = 'PDF Ubuntu'
const urls = { 400: regularUrl, 700: boldUrl }
const wanted = new Set<number>()

export const markFont = `"${name}", sans-serif`

/** The font that files get, for showing them as they will be. */
export function useMarkFont(weight: keyof typeof urls = 700): string {
  useEffect(() => {
    if (wanted.has(weight)) return
    wanted.add(weight)
    new FontFace(name, `url(${urls[weight]})`, { weight: `${weight}` })
      .load()
      .then((font) => document.fonts.add(font))
      .catch((error) => reportWarn({ message: 'The font of PDFs is missing', error, source: 'useMarkFont' }))
  }, [weight])
  return markFont
}
