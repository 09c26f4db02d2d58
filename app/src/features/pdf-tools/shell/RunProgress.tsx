/*
 * Listens to a running processor and lets the message of each report decide between a plain
 * percentage bar and one that counts files.
 */
import { useEffect, useState } from 'react'
import type { PdfToolProcessor } from '@/data/pdf-tools'
import { useTranslation } from '@/i18n'
import { ProgressBar } from '@/shared/components'
import { BatchProgressBar } from './BatchProgressBar'

interface RunProgressProps {
  processor: PdfToolProcessor
  label: string
}

/** What tools say that take one file after the other. */
const batchStep = /^File (\d+)\/(\d+): (.*)$/

/** Draws itself anew while a tool works, and nothing else. */
export function RunProgress({ processor, label }: RunProgressProps) {
  const { t } = useTranslation()
  const [percent, setPercent] = useState(0)
  const [batch, setBatch] = useState<{ number: number; total: number; step: string } | null>(null)
  useEffect(() => {
    processor.onProgress = (value, message = '') => {
      setPercent(Math.round(value))
      // No match gives an empty list, so `number` is undefined and the batch is cleared. `File
      // 1/1: set.jpg` does match, but its total of 1 clears the batch too.
      const [, number, total, step = ''] = batchStep.exec(message) ?? []
      setBatch(number && Number(total) > 1 ? { number: Number(number), total: Number(total), step } : null)
    }
    return () => {
      // Without this, a processor that goes on reporting would still set the state of a bar that
      // is gone.
      processor.onProgress = null
    }
  }, [processor])
  if (!batch) return <ProgressBar value={percent / 100} label={label} />
  // The file in work isn't finished yet: `File 3/5` gives 2 of 5.
  return (
    <BatchProgressBar
      current={batch.number - 1}
      total={batch.total}
      label={t('pdfTools.batchStep', 'File {number}/{total}: {step}', batch)}
    />
  )
}
