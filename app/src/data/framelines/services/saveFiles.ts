import { writePicture } from '@/shared/services/jpeg/drawPicture'
import { saveBlobWithPicker } from '@/shared/utils/io/savePickers'

type Picture = Blob | HTMLCanvasElement | OffscreenCanvas

const withExtension = (name: string, extension: string) =>
  name.toLowerCase().endsWith(extension) ? name : name + extension

/** False when the user cancelled. */
async function save(blob: Blob, fileName: string, description: string, extension: string): Promise<boolean> {
  const mimeType = blob.type.split(';')[0]
  const { status } = await saveBlobWithPicker(blob, withExtension(fileName, extension), {
    description,
    mimeType,
    extension,
  })
  return status === 'saved'
}

export const saveXmlFile = (xml: string, fileName: string): Promise<boolean> =>
  save(new Blob([xml], { type: 'text/xml;charset=utf-8' }), fileName, 'XML Files', '.xml')

export const saveSvgFile = (svg: string, fileName: string): Promise<boolean> =>
  save(new Blob([svg], { type: 'image/svg+xml;charset=utf-8' }), fileName, 'SVG Files', '.svg')

async function savePng(picture: Picture, fileName: string, description: string): Promise<boolean> {
  const png = picture instanceof Blob ? picture : await writePicture(picture, 'image/png', 1)
  return png ? save(png, fileName, description, '.png') : false
}

export const saveCanvasPng = (picture: Picture, fileName: string): Promise<boolean> =>
  savePng(picture, fileName, 'PNG Images')

/** Leaders are named after their paper at times. */
export const saveLeaderPng = (picture: Picture, fileName: string): Promise<boolean> =>
  savePng(picture, fileName.replace(/\.pdf$/i, '.png'), 'PNG Image')
