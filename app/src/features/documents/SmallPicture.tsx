import { useEffect, useState } from 'react'
import { usePictureAddress } from '@/shared/hooks/storage/usePictureAddress'
import { convertToJpeg } from '@/shared/services/imageProcessor'

/** Sharp on the screen of a phone, also where a high picture is cut to the shape of its place. */
const longEdge = 240

/** Small pictures take a few kilobytes, and are there at once when the list comes back. */
const shrunk = new Map<string, Promise<string | null>>()

async function shrink(address: string): Promise<string | null> {
  try {
    const picture = await (await fetch(address)).blob()
    return URL.createObjectURL(await convertToJpeg(picture, longEdge))
  } catch {
    return null // The file is no picture, whatever it is called.
  }
}

/** A stored picture in a long list, where whole ones would fill the memory. Nothing for what can't be shown. Key it by `src`. */
export function SmallPicture({ src }: { src: string }) {
  const { url } = usePictureAddress(src)
  const [small, setSmall] = useState<string | null>(null)
  useEffect(() => {
    if (!url) return
    const shrinking = shrunk.get(src) ?? shrink(url)
    shrunk.set(src, shrinking)
    void shrinking.then((address) => {
      setSmall(address)
      if (!address) shrunk.delete(src) // The connection may have failed.
    })
  }, [src, url])
  return small && <img src={small} alt="" draggable={false} />
}
