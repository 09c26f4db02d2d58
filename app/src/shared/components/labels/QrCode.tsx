import { useMemo } from 'react'
import { qrBars } from '@/shared/utils/qrBars'
import './QrCode.css'

interface QrCodeProps {
  id?: string
  text: string
  /** Says what the code leads to. */
  label: string
}

/** Black on white in every look: many readers take nothing else. */
export function QrCode({ id, text, label }: QrCodeProps) {
  const { size, bars } = useMemo(() => qrBars(text), [text])
  return (
    <svg id={id} className="qr-code" viewBox={`-4 -4 ${size + 8} ${size + 8}`} role="img" aria-label={label}>
      <path d={bars.map(({ x, y, length }) => `M${x} ${y}h${length}v1h-${length}z`).join('')} />
    </svg>
  )
}
