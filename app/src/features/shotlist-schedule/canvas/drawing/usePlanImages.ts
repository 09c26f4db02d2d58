/*
 * Looks for each distinct picture source among a plan's nodes and gathers what is found in a map
 * by source.
 */
import { useEffect, useState } from 'react'
import { readBitmap } from '@/data/cloud-storage/readBitmap'
import type { FloorPlanNode } from '@/data/records/floorPlanNodes'
import { lookForPicture } from '@/shared/hooks/storage/lookForPicture'

/** The pictures below a plan, decoded once. The place of one that can't be read stays empty. */
export function usePlanImages(nodes: readonly FloorPlanNode[]): ReadonlyMap<string, CanvasImageSource> {
  const [images, setImages] = useState<ReadonlyMap<string, CanvasImageSource>>(new Map())
  // One string as the effect's dependency: a new nodes array with the same sources in the same
  // order doesn't start the search again.
  const wanted = [...new Set(nodes.flatMap(({ properties }) => properties.src || []))].join('\n')
  useEffect(() => {
    const stops = (wanted ? wanted.split('\n') : []).map((source) =>
      lookForPicture(source, readBitmap, (image) => {
        // React needs a new map to notice the change.
        if (image) setImages((known) => new Map(known).set(source, image))
      }),
    )
    return () => {
      for (const stop of stops) stop()
    }
  }, [wanted])
  return images
}
