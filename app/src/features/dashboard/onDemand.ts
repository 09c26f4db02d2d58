import { lazyWithRetry } from '@/shared/utils/lazyWithRetry'

// What the first look at the board does without.
export const ArchiveRequest = lazyWithRetry(() => import('./ArchiveRequest'), {
  componentName: 'ArchiveRequest',
})
export const BoardDialogs = lazyWithRetry(() => import('./BoardDialogs'), { componentName: 'BoardDialogs' })
export const FolderMenu = lazyWithRetry(() => import('./folders/FolderMenu'), { componentName: 'FolderMenu' })
export const OlderProjects = lazyWithRetry(() => import('./OlderProjects'), {
  componentName: 'OlderProjects',
})
export const ReceivedInvites = lazyWithRetry(
  async () => ({ default: (await import('@/shared/components/collab/ReceivedInvites')).ReceivedInvites }),
  { componentName: 'ReceivedInvites' },
)
export const ProjectMenu = lazyWithRetry(() => import('./cards/ProjectMenu'), {
  componentName: 'ProjectMenu',
})
export const ReadyMark = lazyWithRetry(
  async () => ({ default: (await import('@/shared/components/projects/ReadyMark')).ReadyMark }),
  { componentName: 'ReadyMark' },
)
export const SelectionBar = lazyWithRetry(() => import('./SelectionBar'), { componentName: 'SelectionBar' })
export const WaitingRequests = lazyWithRetry(() => import('./cards/WaitingRequests'), {
  componentName: 'WaitingRequests',
})
export const ViewMenu = lazyWithRetry(() => import('./ViewMenu'), { componentName: 'ViewMenu' })
