import type { StoreApi } from 'zustand'
import { signOutRequest } from '@/data/auth'
import { foreignData } from '@/data/sync/foreignData'
import { isNewProjectAsked } from '@/features/dashboard'
import { chatState } from '@/shared/services/chatState'
import { type AppEvents, eventBus } from '@/shared/services/eventBus'
import { notificationState } from '@/shared/services/notificationState'
import { shareRequest } from '@/shared/services/shareRequest'
import { talkState } from '@/shared/services/talkState'
import { tourStore } from '@/shared/services/tourStore'
import { router } from './routes/AppRoutes'

/** Calls `tell` each time that somebody asks for a dialog; answers how to stop. */
type FollowRequests = (tell: () => void) => () => void

const byEvent =
  (name: keyof AppEvents): FollowRequests =>
  (tell) =>
    eventBus.subscribe(name, tell)

const byState =
  <State>(store: Pick<StoreApi<State>, 'subscribe'>, isWanted: (state: State) => boolean): FollowRequests =>
  (tell) =>
    store.subscribe((state) => {
      if (isWanted(state)) tell()
    })

/**
 * How people ask for the dialogs in `modals`, for when the code that would hear them is missing. Those that are not
 * named come by themselves: nobody misses them.
 */
export const dialogRequests: Readonly<Record<string, FollowRequests>> = {
  ChatPanelContainer: byState(chatState, ({ openProjectId }) => openProjectId !== null),
  CommentsPanelContainer: byState(talkState, ({ comments }) => comments !== null),
  ConflictResolverModalContainer: byEvent('sync:questions-open'),
  DeadletterReviewModalContainer: byEvent('sync:deadletter-open'),
  FactoryResetModalContainer: byEvent('factory-reset:open'),
  ForeignDataModalContainer: byState(foreignData, ({ found }) => found !== null),
  NewProjectModalContainer(tell) {
    const look = () => {
      if (isNewProjectAsked(router.state.location.search)) tell()
    }
    look()
    return router.subscribe(look)
  },
  NotificationPanelContainer: byState(notificationState, ({ isOpen }) => isOpen),
  PwaInstallModalContainer: byEvent('pwa-install:open'),
  QuickSearchContainer: byEvent('quick-search:open'),
  RequestsPanelContainer: byState(talkState, ({ requests }) => requests !== null),
  SessionExpiredReauthModalContainer: byEvent('account:sign-in-again'),
  ShareProjectModalContainer: byState(shareRequest, (projectId) => projectId !== null),
  SignOutModalContainer: byState(signOutRequest, ({ isOpen }) => isOpen),
  TourContainer: byState(tourStore, ({ running }) => running !== null),
  UnlockEncryptionModalContainer: byEvent('encryption:unlock'),
}
