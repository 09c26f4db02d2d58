import { photoUploadKind } from '@/data/damage-reports/services/damagePhotoFiles'
import type { EffectHandler } from '@/data/sync/side-effects/drainSideEffects'

export const sideEffects: Record<string, EffectHandler> = {
  [photoUploadKind]: async (payload) => {
    const { sendDamagePhotos } = await import('@/core/damage-reports/photos')
    await sendDamagePhotos((payload as { id: string }).id)
  },
}
