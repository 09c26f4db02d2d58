import fontUrl from '@expo-google-fonts/ubuntu/700Bold/Ubuntu_700Bold.ttf?url'
import { useEffect } from 'react'
import { reportWarn } from '@/shared/services/logger'

const name = 'PDF Ubuntu'
let isWanted = false

/** The font that files get, for showing them as they will be. */
export function useMarkFont(): string {
  useEffect(() => {
    if (isWanted) return
    isWanted = true
    new FontFace(name, `url(${fontUrl})`, { weight: '700' })
      .load()
      .then((font) => document.fonts.add(font))
      .catch((error) => reportWarn({ message: 'The font of PDFs is missing', error, source: 'useMarkFont' }))
  }, [])
  return `"${name}", sans-serif`
}
