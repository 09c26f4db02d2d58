export interface ProjectState {
  archived?: boolean
  deletedAt?: string | null
  trashed?: boolean
  status?: string
}

/** Neither archived nor in the trash: only such projects count in calendars, bookings and figures. */
export const isLiveProject = ({ archived, deletedAt, trashed, status }: ProjectState): boolean =>
  !archived && !deletedAt && !trashed && status !== 'archived'
