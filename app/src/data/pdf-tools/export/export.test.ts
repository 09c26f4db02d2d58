import { strFromU8, unzipSync } from 'fflate'
import { expect, it } from 'vitest'
import { writeSlides } from './writeSlides'

const unpack = async (file: Blob) => {
  const parts = unzipSync(new Uint8Array(await file.arrayBuffer()))
  return (name: string) => strFromU8(parts[name] ?? new Uint8Array())
}

it('gives slides the shape of most pages, and sets others whole into their middle', async () => {
  const [upright, wide] = [
    { width: 595, height: 842 },
    { width: 842, height: 595 },
  ]
  const bytes = new Uint8Array(1)
  const read = await unpack(
    writeSlides([upright, upright, wide].map((size) => ({ size, bytes, ending: 'jpg' }))),
  )
  expect(read('ppt/presentation.xml')).toContain('<p:sldSz cx="9144000" cy="12939912"/>')
  expect(read('ppt/slides/slide2.xml')).toContain('<a:off x="0" y="0"/><a:ext cx="9144000" cy="12939912"/>')
  expect(read('ppt/slides/slide3.xml')).toContain(
    '<a:off x="0" y="3239148"/><a:ext cx="9144000" cy="6461615"/>',
  )
})
