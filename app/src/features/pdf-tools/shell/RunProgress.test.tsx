/*
 * Checks which bar `RunProgress` draws, by sending reports through a real processor: a batch of
 * one keeps the plain bar, a larger one brings the counting bar.
 */
import { act, render, screen } from '@testing-library/react'
import { expect, it } from 'vitest'
import { PdfToolProcessor } from '@/data/pdf-tools'
import { RunProgress } from './RunProgress'

it('counts the files of a batch, and shows only the percentage of a single one', () => {
  const processor = new PdfToolProcessor()
  const { container } = render(<RunProgress processor={processor} label="Compress images" />)
  const report = (percent: number, message?: string) => act(() => processor.updateProgress(percent, message))
  report(40, 'File 1/1: set.jpg')
  expect(screen.getByRole('progressbar', { name: 'Compress images' })).toHaveValue(0.4)
  report(38, 'File 3/5: set.jpg')
  // The texts follow each other without a gap: step, `2 / 5`, `40%`. File 3 is still in work, so 2
  // of 5 count, not the reported 38.
  expect(container).toHaveTextContent('File 3/5: set.jpg2 / 540%')
  const bar = screen.getByRole<HTMLProgressElement>('progressbar', { name: 'File 3/5: set.jpg' })
  expect([bar.value, bar.max]).toEqual([2, 5])
})
