import { useEffect, useState } from 'react'
import type { PdfToolProcessor } from '@/data/pdf-tools'
import { ProgressBar } from '@/shared/components'

interface RunProgressProps {
  processor: PdfToolProcessor
  label: string
}

/** Draws itself anew while a tool works, and nothing else. */
export function RunProgress({ processor, label }: RunProgressProps) {
  const [percent, setPercent] = useState(0)
  useEffect(() => {
    processor.onProgress = (value) => setPercent(Math.round(value))
    return () => {
      processor.onProgress = null
    }
  }, [processor])
  return <ProgressBar value={percent / 100} label={label} />
}
