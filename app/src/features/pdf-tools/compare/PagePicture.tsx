import { useEffect, useRef } from 'react'
import type { Place } from '@/data/pdf-tools/compare'
import { classNames } from '@/shared/utils/classNames'

const wholePage: Place = { x: 0, y: 0, width: 1, height: 1 }
const percent = (share: number) => `${share * 100}%`

interface PagePictureProps {
  picture: ImageBitmap
  places: readonly Place[]
  current?: Place
  /** Shows only this part of the page, enlarged. */
  region?: Place
}

/** A page with its differences marked. */
export function PagePicture({ picture, places, current, region = wholePage }: PagePictureProps) {
  const canvas = useRef<HTMLCanvasElement>(null)
  const { x, y, width, height } = region
  useEffect(() => {
    const surface = canvas.current
    const context = surface?.getContext('2d')
    if (!surface || !context) return
    surface.width = Math.max(1, Math.round(picture.width * width))
    surface.height = Math.max(1, Math.round(picture.height * height))
    context.drawImage(picture, -picture.width * x, -picture.height * y)
  }, [picture, x, y, width, height])
  return (
    <div className="page-picture">
      <canvas ref={canvas} />
      {places.map((place) => (
        <span
          key={`${place.x} ${place.y}`}
          className={classNames('difference', place === current && 'is-current')}
          style={{
            left: percent((place.x - x) / width),
            top: percent((place.y - y) / height),
            width: percent(place.width / width),
            height: percent(place.height / height),
          }}
        />
      ))}
    </div>
  )
}
