import { addRecord, getRecord, updateRecord } from '@/core/records'
import { normalizeShareSettings, type ShareSettings, shareSettings } from '@/data/records/shareSettings'

type Switches = Partial<
  Pick<ShareSettings, 'share_owned_gear' | 'share_prices' | 'share_availability' | 'share_presence'>
>

/** What `other` sees of the signed-in person, as long as both are connected. */
export function changeShareSettings(uid: string, other: string, switches: Switches): void {
  if (getRecord(shareSettings, other))
    return void updateRecord(shareSettings, other, switches, { isAutomatic: true })
  const row = normalizeShareSettings(switches, { owner_user_id: uid, connected_user_id: other })
  if (row) addRecord(shareSettings, row, { isAutomatic: true })
}
