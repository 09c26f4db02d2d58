/*
 * Checks with fake timers that the frame and its object URL outlive the print call by 60 seconds,
 * and that anything but a Blob is refused.
 */
import { expect, it, vi } from 'vitest'
import { printPdfBlob } from '.'

it('keeps the printed file for the open dialogue, then lets go of it', () => {
  vi.useFakeTimers()
  const revoke = vi.spyOn(URL, 'revokeObjectURL')
  const frame = document.createElement('div') as unknown as HTMLIFrameElement // this environment loads no frames
  const print = vi.fn()
  Object.assign(frame, { contentWindow: { focus: () => {}, print } })
  vi.spyOn(document, 'createElement').mockReturnValueOnce(frame)
  printPdfBlob(new Blob(['%PDF']))
  frame.onload?.(new Event('load'))
  vi.advanceTimersByTime(59_000)
  expect(print).toHaveBeenCalledOnce()
  expect(frame.isConnected).toBe(true)
  // This second completes the 60 after which one timer lets go of both.
  vi.advanceTimersByTime(1000)
  expect(frame.isConnected).toBe(false)
  expect(revoke).toHaveBeenCalledOnce()
  expect(() => printPdfBlob('text' as unknown as Blob)).toThrow('printPdfBlob: a PDF Blob is required')
})
