import { embedShotImages } from '@/data/pdf/embedShotImages'
import type { Shot } from '@/data/records/shots'
import { printablePicture } from './printablePicture'

/** Twice as many pixels as the widest frame has on paper. */
const edge = 320
const frames = new Map<string, Promise<string | undefined>>()

async function read(url: string, isOutlined: boolean): Promise<string | undefined> {
  const data = await printablePicture(url, edge)
  if (!data || !isOutlined) return data
  const [shot] = await embedShotImages([{ media_assets: [{ type: 'image', uri: data }] }], true)
  return shot?.media_assets?.[0]?.data ?? data
}

/** The first storyboard frame of each shot, ready for paper. Those that were read once are kept for the next preview. */
export async function framesOf(shots: readonly Shot[], isOutlined: boolean): Promise<Map<string, string>> {
  const found = new Map<string, string>()
  for (const { id, media_assets } of shots) {
    const url = media_assets?.find(({ type }) => type !== 'video')?.url
    if (!url) continue
    const key = `${isOutlined} ${url}`
    const frame = frames.get(key) ?? read(url, isOutlined)
    frames.set(key, frame)
    const data = await frame
    if (data) found.set(id, data)
    else frames.delete(key) // It may be there later.
  }
  return found
}
