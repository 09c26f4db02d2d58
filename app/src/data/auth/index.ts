export {
  type AppUser,
  type AuthState,
  type AuthStatus,
  actingUid,
  authSettled,
  getAuthState,
  getCurrentUid,
  isMine,
  startAuth,
  subscribeToAuth,
  useAuthState,
  useCurrentUid,
} from './authState'
export { type ConsentStatus, consentMirror, readCloudSyncConsent } from './cloudSyncConsent'
export { fetchFunction } from './fetchFunction'
export { getCloudUid } from './getCloudUid'
export { getOwnerUid, setRecordOwner, subscribeToOwner } from './recordOwner'
export { EdgeFunctionError, getAuthHeaders, getFreshSession, postToEdgeFunction } from './session'
export { signOutHere } from './signOutHere'
export { askToSignOut, signOutRequest } from './signOutRequest'
export { readStoredSession } from './storedSession'
export { useCloudSyncConsent } from './useCloudSyncConsent'
export { useSessionTime } from './useSessionTime'
export { whileSyncing } from './whileSyncing'
