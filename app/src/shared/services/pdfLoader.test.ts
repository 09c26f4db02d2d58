import { expect, test } from 'vitest'
import { pdfLoader } from './pdfLoader'

test('the text of a PDF can be read where streams have no iterator', async () => {
  Reflect.deleteProperty(ReadableStream.prototype, Symbol.asyncIterator)
  await pdfLoader()
  const text = new ReadableStream({
    start(controller) {
      for (const part of ['one', 'two', 'three']) controller.enqueue(part)
      controller.close()
    },
  })
  const read: string[] = []
  for await (const part of text) read.push(part)
  expect(read).toEqual(['one', 'two', 'three'])
  expect(text.locked).toBe(false)
})
