import { shrinkPaper } from '@/shared/services/imageProcessor'
import { readBlobAsDataUrl } from '@/shared/utils/io/readBlobAsDataUrl'
import type { AiImage } from '../providers'

function dataUrlToAiImage(dataUrl: string): AiImage {
  const [, imageMediaType, imageBase64] = /^data:(image\/[^;,]+)[^,]*;base64,(.+)$/s.exec(dataUrl) ?? []
  return imageMediaType && imageBase64 ? { imageBase64, imageMediaType } : {}
}

/**
 * A photo as providers take it: small, as JPEG, and without the place where it was taken. Nothing for what is no
 * picture; then the text alone is read.
 */
export async function imageFileToAiImage(file: Blob): Promise<AiImage> {
  if (!file.type.startsWith('image/')) return {}
  try {
    return dataUrlToAiImage(await readBlobAsDataUrl(await shrinkPaper(file)))
  } catch {
    return {}
  }
}
