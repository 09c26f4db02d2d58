import type { ReactNode } from 'react'
import { isGuide, useShownDocument } from './documentContext'

/** Bold words of a guide stand on the screen, unless they are a label such as "Storage:". */
export function ScreenWord({ text, children }: { text: string; children: ReactNode }) {
  const isOnScreen = isGuide(useShownDocument()) && !/[:.]$/.test(text)
  return isOnScreen ? <b className="on-screen">{children}</b> : <strong>{children}</strong>
}
