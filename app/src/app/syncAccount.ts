import {
  consentMirror,
  getAuthState,
  readCloudSyncConsent,
  setRecordOwner,
  signOutHere,
  subscribeToAuth,
} from '@/data/auth'
import { consentStore } from '@/data/auth/cloudSyncConsent'
import { needBackendClient } from '@/data/backendClient'
import { collabChannelManager } from '@/data/collab/collabChannelManager'
import {
  clearSeedCache,
  createVault,
  encryptionStore,
  forgetKeys,
  refreshKeys,
  statusOf,
} from '@/data/encryption'
import { findFirstPaper } from '@/data/invoices/services/firstPapers'
import { SYNC_EVENTS, syncEngine, syncEngineState } from '@/data/sync'
import { foreignData } from '@/data/sync/foreignData'
import { endSync } from '@/data/sync/listeners/initialLoads'
import { watchRows } from '@/data/sync/listeners/watchRows'
import { createBackendSyncServer } from '@/data/sync/rows/backendSyncServer'
import { uploadToBucket } from '@/data/sync/side-effects/uploadToBucket'
import type { SyncSession } from '@/data/sync/startSync'
import type { SyncServer } from '@/data/sync/syncServer'
import { loadProfile } from '@/data/user/userProfileService'
import { translate } from '@/i18n'
import { readDeviceId } from '@/shared/services/deviceId'
import { eventBus } from '@/shared/services/eventBus'
import { installFileSource } from '@/shared/services/privateFiles'
import { showToast } from '@/shared/services/showToast'
import { pause } from '@/shared/utils/pause'
import { connectProjectFiles } from './connectProjectFiles'
import { connectReceipts } from './connectReceipts'
import { connectSharedProjects } from './connectSharedProjects'
import { connectSync } from './connectSync'
import { recallOwner, settleOwner } from './settleOwner'

const longestWaitMs = 5000

/** Until the server has said that this person agrees, nothing leaves the device: it counts as unreachable. */
function withConsent(server: SyncServer, uid: string): SyncServer {
  const ask = async () => {
    if (consentMirror.get().status !== 'granted') await readCloudSyncConsent(uid)
    if (consentMirror.get().status === 'unknown') throw new TypeError('Failed to fetch the consent')
    if (consentMirror.get().status !== 'granted') throw new Error('consent_required')
  }
  return {
    readTime: server.readTime,
    applyBatch: async (...batch) => ask().then(() => server.applyBatch(...batch)),
    fetchRows: async (...range) => ask().then(() => server.fetchRows(...range)),
    countRows: async (after) => ask().then(() => server.countRows(after)),
    fetchHashes: async (...range) => ask().then(() => server.fetchHashes(...range)),
    fetchDigests: async (until) => ask().then(() => server.fetchDigests(until)),
    keepVersions: async (...rows) => ask().then(() => server.keepVersions(...rows)),
    fetchVersions: async (...ids) => ask().then(() => server.fetchVersions(...ids)),
  }
}

const tellWithdrawn = () =>
  showToast({
    type: 'info',
    persist: true,
    topic: 'consent',
    title: translate('account.consents.ended', 'Cloud sync is off'),
    message: translate(
      'account.consents.endedText',
      'The consent was withdrawn. What you edit from now on stays on this device.',
    ),
  })

/**
 * Syncs the records of this device with an account while its owner agrees to that. Answers how to stop. Fails where the
 * server was never reached.
 */
export async function syncAccount(uid: string): Promise<() => Promise<void>> {
  void loadProfile(uid)
  let owner = await recallOwner(uid)
  const mayAgree = () => ['granted', 'unknown'].includes(consentMirror.get().status)
  /** Whoever syncs nothing has an empty cloud: then nobody is asked whose the records are. */
  const tellOwner = () => setRecordOwner(owner === 'own' || (!owner && !mayAgree()) ? uid : null)
  tellOwner()
  const client = await needBackendClient()
  const deviceId = readDeviceId()
  const hasAgreed = () => consentMirror.get().status === 'granted'
  let session: SyncSession | null = null
  const server = withConsent(createBackendSyncServer(client, uid), uid)
  const files = connectProjectFiles(client, uid, hasAgreed)
  const receipts = connectReceipts(client, uid, hasAgreed)

  const readConsent = () => void readCloudSyncConsent(uid, { force: true })
  /** After a withdrawal nothing listens to the server any more, and the person may have agreed again elsewhere. */
  const lookAgain = () => {
    if (!document.hidden && consentMirror.get().status === 'withdrawn') readConsent()
  }
  const readKeys = () => void refreshKeys(uid).catch(() => {}) // sync asks again with its next turn

  const start = () => {
    if (session) return
    const vault = createVault(uid)
    session = connectSync({
      uid,
      isForeign: owner === 'foreign',
      deviceId,
      files: [files, receipts],
      sharing: connectSharedProjects({ client, uid, deviceId, vault, mayLeaveDevice: mayAgree }),
      name: getAuthState().user?.email ?? '',
      server,
      vault,
      watch(onNews) {
        const stops = [
          watchRows(client, { uid, deviceId }, onNews, readKeys, readConsent),
          files.lead(),
          receipts.lead(),
        ]
        return () => {
          for (const stopFollowing of stops) stopFollowing()
        }
      },
      mayLeaveDevice: mayAgree,
      upload: (file, payload) => {
        if (!hasAgreed()) throw new TypeError('Failed to fetch the consent')
        return uploadToBucket(client, file, payload)
      },
      signOut: () => void signOutHere(),
    })
  }
  const stop = async () => {
    const running = session
    session = null
    await running?.stop()
    if (!session) endSync()
  }
  let hasEnded = false
  let isSettling = false
  /** Nothing begins before it is clear whose records these are. */
  const settle = async () => {
    if (isSettling) return
    isSettling = true
    owner = await settleOwner({ uid, server, signOut: signOutHere })
    if (!hasEnded) follow()
  }
  let couldSync = false
  /** The consent may be given or withdrawn on another device, and the session ended there. */
  const follow = () => {
    tellOwner()
    if (!mayAgree()) {
      if (session && consentMirror.get().status === 'withdrawn') tellWithdrawn()
      void stop()
    } else if (!owner) void settle()
    else if (owner !== 'left') start()
    const canSync = hasAgreed() && getAuthState().status === 'signedIn'
    if (canSync === couldSync) return
    couldSync = canSync
    // What failed meanwhile need not wait for its next turn; and what no longer works should say so.
    eventBus.publish('sync:requested')
  }

  // On a bad network the consent may take long to read: after a while, what this device knows has
  // to do.
  await Promise.race([readCloudSyncConsent(uid), pause(longestWaitMs)])
  follow()
  window.addEventListener('focus', lookAgain)
  document.addEventListener('visibilitychange', lookAgain)
  const stops = [
    () => window.removeEventListener('focus', lookAgain),
    () => document.removeEventListener('visibilitychange', lookAgain),
    collabChannelManager.connect(client),
    files.stop,
    receipts.stop,
    installFileSource(findFirstPaper),
    installFileSource(async (path) =>
      path.startsWith('quotes/') ? (await import('@/core/quotes')).findQuotePaper(path) : null,
    ),
    consentStore.subscribe(follow),
    subscribeToAuth(follow),
    encryptionStore.subscribe((state, before) => {
      if (statusOf(state) !== statusOf(before)) eventBus.publish('sync:requested')
    }),
    forgetKeys,
    clearSeedCache,
    () => foreignData.setState({ found: null }),
    syncEngine.subscribe(SYNC_EVENTS.STATUS_CHANGED, () => {
      const { kind } = syncEngineState.lastSyncError ?? {}
      // This also finds out that the session was ended elsewhere, and so asks to sign in again.
      if (kind === 'consent' || kind === 'auth-expired') readConsent()
    }),
  ]
  return async () => {
    hasEnded = true
    setRecordOwner(null)
    for (const stopHearing of stops) stopHearing()
    await stop()
  }
}
