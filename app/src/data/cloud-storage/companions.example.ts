/*
 * Builds sample project data with a shoot location whose photo is saved first, since the record
 * needs the reference that saving returns.
 */
import { imageStorageService } from '@/shared/services/imageStorageService'
import type { Example } from '../companions'

export const example: Example = async (_project, text) => {
  const photo = await imageStorageService.saveImage(new Blob(['RIFF0000WEBP', text], { type: 'image/webp' }))
  return {
    productionHub: {
      shootLocations: [{ id: 'pier', name: text, photos: [{ id: 'one', url: photo }] }] as never,
    },
  }
}
