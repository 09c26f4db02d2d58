/*
 * Follows a PDF preview through its life: a document that the hook has opened must be destroyed
 * once it is replaced, closed or left, and closing during the work must end the worker. The tests
 * share one project and start with a stubbed PDF worker. They read `result.current` again after
 * each act, since the hook answers a new object on every render.
 */
import { act, renderHook } from '@testing-library/react'
import { beforeEach, expect, it, vi } from 'vitest'
import { gearListProject } from '../../../../test/gearListProject'
import { stubPdfWorker } from '../../../../test/pdfWorker'
import { usePdfPreview } from './usePdfPreview'

/**
 * Answers the fallback text, so the tests need no loaded language.
 */
const translate = (_key: string, text = '') => text
const project = gearListProject()
const show = () => renderHook(() => usePdfPreview(project, 'en', translate, 'light'))

beforeEach(() => {
  vi.spyOn(console, 'warn').mockImplementation(() => {})
  vi.spyOn(console, 'error').mockImplementation(() => {})
  stubPdfWorker()
})

it('opens the document and releases it when it is replaced, closed or left', async () => {
  const { result, unmount } = show()
  await act(() => result.current.openPreview())
  expect(result.current).toMatchObject({ showPreview: true, isGenerating: false, error: null, numPages: 2 })
  // Kept now, because `result.current` will hold the second document after the next call.
  const first = result.current.pdfDocument
  await act(() => result.current.openPreview())
  expect(first?.loadingTask.destroyed).toBe(true)
  const second = result.current.pdfDocument
  act(() => result.current.closePreview())
  expect(second?.loadingTask.destroyed).toBe(true)
  expect(result.current).toMatchObject({ showPreview: false, pdfDocument: null, numPages: 0 })
  await act(() => result.current.openPreview())
  const third = result.current.pdfDocument
  unmount()
  expect(third?.loadingTask.destroyed).toBe(true)
})

it('ends the work on a preview that is closed before it is there', async () => {
  const postMessage = vi.fn()
  const terminate = vi.fn()
  class BusyWorker {
    postMessage = postMessage
    terminate = terminate
  }
  vi.stubGlobal('Worker', BusyWorker)
  const { result } = show()
  // Not awaited: this worker never answers, so the call can't finish while the preview stays open.
  act(() => void result.current.openPreview())
  await vi.waitFor(() => expect(postMessage).toHaveBeenCalled())
  act(() => result.current.closePreview())
  // The answering stub comes back only after the close, so the one `terminate` counted below
  // belongs to the first run.
  stubPdfWorker()
  await act(() => result.current.openPreview())
  expect(terminate).toHaveBeenCalledOnce()
  expect(result.current).toMatchObject({ showPreview: true, isGenerating: false, error: null, numPages: 2 })
})
