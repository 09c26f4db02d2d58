import type { GearRequest } from '@/data/gear-requests'
import { getLocale } from '@/i18n'

/** Whoever has no account hears by mail that the gear won't come, and why. */
export async function mailCalledOff({ id, source, requester_email }: GearRequest): Promise<void> {
  if (source !== 'public') return
  const { enqueueEmailNotification } = await import('@/data/notifications')
  const data = { requestId: id, language: getLocale() }
  await enqueueEmailNotification('gear_called_off', null, data, requester_email)
}
