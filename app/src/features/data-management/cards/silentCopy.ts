import type { CopyProgress } from '@/data/offloads'
import type { Offload } from '@/data/records/offloads'
import type { Translate } from '@/i18n'
import { formatDateTime } from '@/shared/utils/dates'

/** Who copies tells of it every few seconds; only while a card is read back it takes longer. */
const silentMs = 120_000

/** Whether a copy of another device should have told of itself by now: its battery may be empty. */
export const isSilentCopy = (
  offload: Offload | undefined,
  progress: CopyProgress | undefined,
  now: number,
): offload is Offload => !progress && now - Date.parse(offload?.updatedAt ?? '') > silentMs

export const lastNews = (t: Translate, { updatedAt }: Offload): string =>
  t('dataManagement.copy.silent', 'Last news: {time}', { time: formatDateTime(updatedAt) })
