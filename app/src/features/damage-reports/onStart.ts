import { getAppState } from '@/core/state'
import { startAuth } from '@/data/auth'
import { tellOfStatus } from './tellOfStatus'

/** Photos that were taken without an account go to the cloud now. */
async function sendWaitingPhotos(): Promise<void> {
  const waiting = getAppState().damageReports.filter(({ photos = [] }) =>
    photos.some(({ remote_url }) => !remote_url),
  )
  if (!waiting.length) return
  await startAuth()
  const { queueDamagePhotos } = await import('@/core/damage-reports/photos')
  for (const { id } of waiting) await queueDamagePhotos(id)
}

export default function followDamageReports(): Promise<void> {
  tellOfStatus()
  return sendWaitingPhotos()
}
