import { afterEach, expect, it, vi } from 'vitest'
import { saveCanvasPng, saveLeaderPng, saveSvgFile, saveXmlFile } from './saveFiles'

const png = new Blob(['x'], { type: 'image/png' })

afterEach(() => {
  delete window.showSaveFilePicker
})

it('offers each file under its own kind, and tells when the user cancelled', async () => {
  vi.spyOn(navigator, 'webdriver', 'get').mockReturnValue(false)
  const offered: unknown[] = []
  window.showSaveFilePicker = ({ suggestedName, types: [type] }) => {
    offered.push([suggestedName, type?.description, type?.accept])
    return Promise.reject(new DOMException('The user aborted a request.', 'AbortError'))
  }
  const saved = [
    await saveXmlFile('<a/>', 'Lines'),
    await saveSvgFile('<svg/>', 'Lines.svg'),
    await saveCanvasPng(png, 'Lines'),
    await saveLeaderPng(png, 'Leader.PDF'),
  ]
  expect(saved).toEqual([false, false, false, false])
  expect(offered).toEqual([
    ['Lines.xml', 'XML Files', { 'text/xml': ['.xml'] }],
    ['Lines.svg', 'SVG Files', { 'image/svg+xml': ['.svg'] }],
    ['Lines.png', 'PNG Images', { 'image/png': ['.png'] }],
    ['Leader.png', 'PNG Image', { 'image/png': ['.png'] }],
  ])
})
