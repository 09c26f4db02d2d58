import { beforeEach, describe, expect, it, vi } from 'vitest'
import { gearListProject } from '../../../test/gearListProject'
import { textOfPdf } from '../../../test/pdfText'
import { stubPdfWorker } from '../../../test/pdfWorker'
import { exportPdf, generatePdfBlob } from '.'
import type { PdfExportOptions } from './snapshotTypes'

const translate = (_key: string, text = '') => text
const project = gearListProject()
const brokenShot = { media_assets: [{ type: 'image', uri: 'data:image/jpeg;base64,/9j/AAAA' }] }

/** A save dialogue that the user answers with a file, or leaves. */
function stubSaveDialogue(answer: 'saves' | 'leaves') {
  const written: Blob[] = []
  const names: string[] = []
  const showSaveFilePicker = async ({ suggestedName }: { suggestedName: string }) => {
    // Noted before the user's answer, so an empty list means that the dialogue was never opened,
    // not that it was left.
    names.push(suggestedName)
    // Browsers reject with an `AbortError` when the user closes the picker.
    if (answer === 'leaves') throw new DOMException('The user aborted a request.', 'AbortError')
    return {
      createWritable: async () => ({
        write: async (blob: Blob) => written.push(blob),
        close: async () => {},
      }),
    }
  }
  vi.stubGlobal('window', { isSecureContext: true, showSaveFilePicker })
  return { written, names }
}

/**
 * Takes every message and never answers. The counter is static because the tests never hold the
 * instance that the export creates.
 */
class SilentWorker {
  static terminated = 0
  postMessage() {}
  terminate() {
    SilentWorker.terminated++
  }
}

const run = (options: PdfExportOptions = {}) => exportPdf(project, 'en', translate, 'light', options)

beforeEach(() => {
  // Keeps the output quiet, and lets the first test assert that nothing was warned about.
  vi.spyOn(console, 'warn').mockImplementation(() => {})
  vi.spyOn(console, 'error').mockImplementation(() => {})
  SilentWorker.terminated = 0
})

describe('exportPdf', () => {
  it('saves what the worker made, under the name of the project', async () => {
    stubPdfWorker()
    const { written, names } = stubSaveDialogue('saves')
    const progress: number[] = []
    expect(await run({ filenameFormat: '../{projectName}', onProgress: (done) => progress.push(done) })).toBe(
      'download',
    )
    // The "../" of the format is gone and the ending is added.
    expect(names).toEqual(['Nordlicht.pdf'])
    expect((await textOfPdf(written[0] as Blob)).join('')).toContain('Ratchet strap 25 mm')
    expect(progress.at(-1)).toBeGreaterThan(0.9)
    expect(console.warn).not.toHaveBeenCalled()
  })

  it('answers "cancelled" when the user leaves the save dialogue', async () => {
    stubPdfWorker()
    stubSaveDialogue('leaves')
    expect(await run()).toBe('cancelled')
  })

  it('ends the worker when it is cancelled, and saves nothing', async () => {
    vi.stubGlobal('Worker', SilentWorker)
    const { names } = stubSaveDialogue('saves')
    const controller = new AbortController()
    const answer = run({ signal: controller.signal })
    // The abort comes one microtask after the start, while the export is still under way. Without
    // it the silent worker would keep the test waiting.
    await Promise.resolve()
    controller.abort()
    expect(await answer).toBe('cancelled')
    expect(SilentWorker.terminated).toBe(1)
    expect(names).toEqual([])
  })

  it('tells when neither a PDF nor a printed page can be made', async () => {
    stubPdfWorker()
    const { names } = stubSaveDialogue('saves')
    // A failure rejects, unlike leaving the dialogue, which is an ordinary answer.
    await expect(run({ shots: [brokenShot] })).rejects.toThrow('print-unavailable')
    expect(names).toEqual([])
  })
})

it('makes the file on the page when the worker stays silent', async () => {
  vi.stubGlobal('Worker', SilentWorker)
  // Just these two are faked. The file is really made here, and whatever else that work relies on
  // has to keep running.
  vi.useFakeTimers({ toFake: ['setTimeout', 'clearTimeout'] })
  const answer = generatePdfBlob(project, 'en', translate)
  await vi.advanceTimersByTimeAsync(35_000)
  // A size that only a real document reaches, so the page did the work after the silence.
  expect((await answer).size).toBeGreaterThan(10_000)
  expect(SilentWorker.terminated).toBe(1)
})

it('leaves the work to a worker that is slow but tells of its progress', async () => {
  const made = new Blob(['%PDF'])
  class SlowWorker extends SilentWorker {
    onmessage?: (message: { data: unknown }) => void
    override postMessage() {
      // The worker is never silent for more than 30 seconds: it reports at 30 and answers at 60.
      // The test before shows that 35 seconds of silence are too many, so the report must have
      // started the wait anew.
      setTimeout(() => this.onmessage?.({ data: { progress: 0.5 } }), 30_000)
      setTimeout(() => this.onmessage?.({ data: { success: true, blob: made } }), 60_000)
    }
  }
  vi.stubGlobal('Worker', SlowWorker)
  vi.useFakeTimers({ toFake: ['setTimeout', 'clearTimeout'] })
  const answer = generatePdfBlob(project, 'en', translate)
  await vi.advanceTimersByTimeAsync(60_000)
  // The very same blob, hence not one made on the page.
  expect(await answer).toBe(made)
})
