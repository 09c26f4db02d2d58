import regular from '@expo-google-fonts/ubuntu/400Regular/Ubuntu_400Regular.ttf?inline'
import italic from '@expo-google-fonts/ubuntu/400Regular_Italic/Ubuntu_400Regular_Italic.ttf?inline'
import bold from '@expo-google-fonts/ubuntu/700Bold/Ubuntu_700Bold.ttf?inline'
import boldItalic from '@expo-google-fonts/ubuntu/700Bold_Italic/Ubuntu_700Bold_Italic.ttf?inline'
import symbols from './Symbols.ttf?inline'

const base64 = (dataUrl: string) => dataUrl.slice(dataUrl.indexOf(',') + 1)

/** About 1.5 MB of text: only ever loaded on demand, through `loadPdfGenerator`. */
export const ubuntuVfs: Record<string, string> = {
  'Ubuntu-Regular.ttf': base64(regular),
  'Ubuntu-Bold.ttf': base64(bold),
  'Ubuntu-Italic.ttf': base64(italic),
  'Ubuntu-BoldItalic.ttf': base64(boldItalic),
}

/** Arrows, squares and ticks, which Ubuntu lacks. */
export const symbolsVfs: Record<string, string> = { 'Symbols.ttf': base64(symbols) }
