import { generateId } from '../utils/generateId'
import { getSetting, setSetting } from './settings'

const key = 'sync.deviceId'

/** The name under which servers know this browser; it gets one when it is first asked for. */
export function readDeviceId(): string {
  const id = getSetting(key, '') || generateId()
  setSetting(key, id)
  return id
}
