import { useEffect, useState } from 'react'
import { readImage } from '@/data/cloud-storage'
import type { FloorPlanNode } from '@/data/records/floorPlanNodes'

/** The pictures below a plan, decoded once. */
export function usePlanImages(nodes: readonly FloorPlanNode[]): ReadonlyMap<string, CanvasImageSource> {
  const [images, setImages] = useState<ReadonlyMap<string, CanvasImageSource>>(new Map())
  const wanted = [...new Set(nodes.flatMap(({ properties }) => properties.src || []))].join('\n')
  useEffect(() => {
    let isGone = false
    for (const source of wanted ? wanted.split('\n') : []) {
      void readImage(source)
        .then((blob) => blob && createImageBitmap(blob))
        .then((image) => {
          if (image && !isGone) setImages((known) => new Map(known).set(source, image))
        })
        .catch(() => {})
    } // The place of a picture that can't be read stays empty.
    return () => {
      isGone = true
    }
  }, [wanted])
  return images
}
