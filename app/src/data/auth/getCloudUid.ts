import { getCurrentUid } from './authState'
import { consentMirror } from './cloudSyncConsent'

/** The person whose data may go to the cloud: null for people who have no account, or have not agreed. */
export const getCloudUid = (): string | null =>
  consentMirror.get().status === 'granted' ? getCurrentUid() : null
