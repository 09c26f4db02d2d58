/*
 * Loads the worker script into the test itself, with a stub for `self` and a mocked catalogue
 * whose one tool logs its begin and end; the practice run hangs until the test releases it.
 */
import { expect, it, vi } from 'vitest'

const { steps, practice } = vi.hoisted(() => ({ steps: [] as string[], practice: { end: () => {} } }))
vi.mock('../catalogue', () => ({
  pdfTools: [
    {
      slug: 'gray',
      group: 'edit',
      options: {},
      async run([file]: File[]) {
        steps.push(`begins ${file?.name}`)
        if (file?.name === 'practice.pdf')
          await new Promise<void>((end) => {
            practice.end = end
          })
        steps.push(`ends ${file?.name}`)
        return { success: true }
      },
    },
  ],
}))

it('begins a job once its engine has ended the practice: one could get the result of the other', async () => {
  const replies: unknown[] = []
  const worker = {
    location: { pathname: '/assets/pdfTools.js' },
    postMessage: (reply: unknown) => replies.push(reply),
  }
  vi.stubGlobal('self', worker)
  // Imported only after the stub, because the module reads `self.location` and sets
  // `self.onmessage` while it loads.
  await import('./pdfTools.worker')
  const { onmessage: send } = worker as unknown as { onmessage(message: { data: object }): void }
  send({ data: { prepare: 'gray' } })
  await vi.waitFor(() => expect(steps).toEqual(['begins practice.pdf']))
  send({ data: { operation: 'gray', files: [new File(['%PDF'], 'own.pdf')], options: {} } })
  // Time for a job that did not wait to log its begin too early, which the last expectation would
  // show.
  await new Promise((resolve) => setTimeout(resolve, 20))
  practice.end()
  await vi.waitFor(() => expect(replies).toEqual([{ type: 'done', result: { success: true } }]))
  expect(steps).toEqual(['begins practice.pdf', 'ends practice.pdf', 'begins own.pdf', 'ends own.pdf'])
})
