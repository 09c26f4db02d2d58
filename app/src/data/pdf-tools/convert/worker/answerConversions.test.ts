/*
 * Drives the message handler with a fake tool whose first preparation fails, and checks the
 * replies and the number of starts.
 */
import { expect, it } from 'vitest'
import type { PdfTool } from '../../pdfTool'
import { answerConversions } from './answerConversions'

it('answers each request once with its id, and begins anew after a failed start', async () => {
  let starts = 0
  const tool = {
    options: {},
    prepare: async () => {
      starts++
      if (starts === 1) throw new Error('No network')
    },
    run: async ([file]: File[]) => ({ success: true, result: file, filename: 'a.pdf' }),
  } as unknown as PdfTool
  const replies: Record<string, unknown>[] = []
  const answer = answerConversions(tool, (reply) => replies.push(reply))
  const file = new Blob(['x'])
  await answer({ type: 'init', id: 1 })
  await answer({ type: 'convert', id: 'a', data: { file } })
  await answer({ type: 'convert', id: 'b', data: { file } })
  await answer({ type: 'other', id: 'c' })
  expect(replies.filter(({ type }) => type !== 'status').map(({ id, type }) => [id, type])).toEqual([
    [1, 'error'],
    ['a', 'convert-complete'],
    ['b', 'convert-complete'],
  ])
  // The failed start for "init" is forgotten, "a" starts again, and "b" shares that second start.
  // The unknown type gets no reply.
  expect(starts).toBe(2)
})
