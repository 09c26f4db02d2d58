import { writePicture } from '@/shared/services/jpeg/drawPicture'
import { saveBlobWithPicker } from '@/shared/utils/io/savePickers'

type Picture = Blob | HTMLCanvasElement | OffscreenCanvas

const withExtension = (name: string, extension: string) =>
  name.toLowerCase().endsWith(extension) ? name : name + extension

const files = {
  xml: { description: 'XML Files', mimeType: 'text/xml', extension: '.xml' },
  svg: { description: 'SVG Files', mimeType: 'image/svg+xml', extension: '.svg' },
  png: { description: 'PNG Images', mimeType: 'image/png', extension: '.png' },
  leader: { description: 'PNG Image', mimeType: 'image/png', extension: '.png' },
}

/** False when the user cancelled. */
async function save(blob: Blob, fileName: string, file: keyof typeof files): Promise<boolean> {
  const kind = files[file]
  const { status } = await saveBlobWithPicker(blob, withExtension(fileName, kind.extension), kind)
  return status === 'saved'
}

const saveText = (text: string, fileName: string, file: 'xml' | 'svg') =>
  save(new Blob([text], { type: `${files[file].mimeType};charset=utf-8` }), fileName, file)

export const saveXmlFile = (xml: string, fileName: string) => saveText(xml, fileName, 'xml')
export const saveSvgFile = (svg: string, fileName: string) => saveText(svg, fileName, 'svg')

async function savePng(picture: Picture, fileName: string, file: 'png' | 'leader'): Promise<boolean> {
  const png = picture instanceof Blob ? picture : await writePicture(picture, 'image/png', 1)
  return png ? save(png, fileName, file) : false
}

export const saveCanvasPng = (picture: Picture, fileName: string) => savePng(picture, fileName, 'png')

/** Leaders are named after their paper at times. */
export const saveLeaderPng = (picture: Picture, fileName: string) =>
  savePng(picture, fileName.replace(/\.pdf$/i, '.png'), 'leader')
