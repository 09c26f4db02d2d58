import { embedShotImages } from '@/data/pdf/embedShotImages'
import type { Shot } from '@/data/records/shots'
import { readBlobAsDataUrl } from '@/shared/utils/io/readBlobAsDataUrl'
import { printableFile } from './printablePicture'

/** Twice as many pixels as the widest frame has on paper. */
const edge = 320
const frames = new Map<string, Promise<Blob | undefined>>()

async function read(url: string, isOutlined: boolean): Promise<Blob | undefined> {
  const file = await printableFile(url, edge)
  if (!file || !isOutlined) return file
  const uri = await readBlobAsDataUrl(file)
  const [shot] = await embedShotImages([{ media_assets: [{ type: 'image', uri }] }], true)
  const [, outlined = ''] = (shot?.media_assets?.[0]?.data ?? uri).split(',')
  return new Blob([Uint8Array.from(atob(outlined), (letter) => letter.charCodeAt(0))], { type: file.type })
}

export const frameOf = ({ media_assets }: Shot): string | undefined =>
  media_assets?.find(({ type }) => type !== 'video')?.url

/** The first storyboard frame of each shot, ready for paper. Those that were read once are kept for the next preview. */
export async function framesOf(shots: readonly Shot[], isOutlined: boolean): Promise<Map<string, Blob>> {
  const found = new Map<string, Blob>()
  for (const shot of shots) {
    const url = frameOf(shot)
    if (!url) continue
    const key = `${isOutlined} ${url}`
    const frame = frames.get(key) ?? read(url, isOutlined)
    frames.set(key, frame)
    const file = await frame
    if (file) found.set(shot.id, file)
    else frames.delete(key) // A missing picture may be there later.
  }
  return found
}
