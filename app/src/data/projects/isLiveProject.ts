import type { Project } from '@/types'

/** Neither archived nor in the trash: only such projects count in calendars, bookings and figures. */
export const isLiveProject = ({
  archived,
  deletedAt,
  trashed,
  status,
}: Pick<Project, 'archived' | 'deletedAt' | 'trashed' | 'status'>): boolean =>
  !archived && !deletedAt && !trashed && status !== 'archived'
