import { dayNumber, toDay } from '@common/wallTime'
import type { SupabaseClient } from '@supabase/supabase-js'
import { reportError } from '@/shared/services/logger'
import { weekOf } from '@/shared/utils/calendarDays'
import type { WeekDay } from '../calculator/types'

/** Withdrawn: its crew member took it back, and has not handed it in again. */
export type ReviewStatus = 'submitted' | 'approved' | 'rejected' | 'withdrawn'

/** The sums of a handed-in week. */
export interface WeekSummary {
  crewName: string
  role: string
  currency: string
  days: number
  netHours: number
  overtimeHours: number
  earnings: number
}

/** A week that somebody handed in, as the server keeps it. */
export interface ProjectTimesheet {
  id: string
  project_id: string
  project_name: string
  crew_uid: string
  owner_uid: string
  /** The Monday of the week. */
  week_start: string
  timesheet_id: string
  /** Grows with each change; whoever answers names the one that they have read. */
  version: number
  status: ReviewStatus
  rejection_reason: string | null
  submitted_at: string
  approved_at: string | null
  summary: WeekSummary
  entries: WeekDay[]
  original_summary: WeekSummary | null
  original_entries: WeekDay[] | null
  adjustment_note: string | null
  producer_adjusted_at: string | null
  producer_adjusted_by: string | null
  updated_at: string
}

const table = 'project_time_costs'
const usualPage = 50

/** What one timesheet hands in for a week. */
export interface SheetWeek {
  timesheetId: string
  /** The version that this device knows; null where nothing was handed in. */
  readVersion: number | null
  summary: WeekSummary
  entries: WeekDay[]
}

/** What is read of a week before somebody answers to it. */
export type ReadWeek = Pick<ProjectTimesheet, 'id' | 'version'>

interface Adjustment {
  summary?: WeekSummary
  entries?: WeekDay[]
  note?: string
}

const codeOf = (error: unknown) => (error as { code?: unknown } | null)?.code

/** Whether the server refused because the week is not what the caller has read any more. */
export const hasWeekChanged = (error: unknown): boolean =>
  error instanceof Error && codeOf(error.cause) === 'week_has_changed'

const fail = (problem: string, error: unknown, message: string): never => {
  if (codeOf(error) !== 'week_has_changed')
    reportError({ message: problem, error, source: 'timeCostSyncService' })
  throw new Error(message, { cause: error })
}

const mondayOf = (day: string) => toDay(weekOf(dayNumber(day.slice(0, 10))))

/** What crew members hand in, and what owners of projects say to it, for whoever is signed in with this client. */
export function createTimeCostSyncService(client: SupabaseClient, uid: string | null) {
  return {
    /** The newest first. */
    async getTimesheetsForProject(
      projectId: string,
      { limit, offset = 0 }: { limit?: number; offset?: number } = {},
    ): Promise<ProjectTimesheet[]> {
      const count = Math.min(200, Math.max(1, Math.floor(Number(limit)) || usualPage))
      const from = Math.max(0, offset)
      const { data, error } = await client
        .from(table)
        .select()
        .eq('project_id', projectId)
        .order('submitted_at', { ascending: false })
        .order('week_start', { ascending: false })
        .range(from, from + count - 1)
      if (error) fail('Failed to load project time costs', error, 'Failed to load timesheets.')
      return (data ?? []) as ProjectTimesheet[]
    },

    /** How far the caller's own week is; null where it wasn't handed in, or nobody can tell. */
    async getSubmissionStatus(projectId: string, weekStart: string) {
      if (!uid) return null
      const { data, error } = await client
        .from(table)
        .select('id, status, rejection_reason, submitted_at')
        .eq('project_id', projectId)
        .eq('crew_uid', uid)
        .eq('week_start', mondayOf(weekStart))
        .order('updated_at', { ascending: false })
        .limit(1)
        .maybeSingle()
      if (error)
        reportError({ message: 'Failed to fetch submission status', error, source: 'timeCostSyncService' })
      return (data ?? null) as Pick<
        ProjectTimesheet,
        'id' | 'status' | 'rejection_reason' | 'submitted_at'
      > | null
    },

    /** The ids of the caller's own weeks of all projects, and those of them that differ from the known versions. */
    async getOwnWeeks(known: ReadonlyMap<string, number> = new Map()) {
      const own = () => client.from(table)
      const { data, error } = await own()
        .select('id, version')
        .eq('crew_uid', uid ?? '')
        .order('week_start', { ascending: false })
        .limit(1000)
      if (error) fail('Failed to load submitted weeks', error, 'Failed to load timesheets.')
      const rows = (data ?? []) as ReadWeek[]
      const changed: ProjectTimesheet[] = []
      const ids = rows.filter(({ id, version }) => known.get(id) !== version).map(({ id }) => id)
      for (let from = 0; from < ids.length; from += usualPage) {
        const answer = await own()
          .select()
          .in('id', ids.slice(from, from + usualPage))
        if (answer.error) fail('Failed to load submitted weeks', answer.error, 'Failed to load timesheets.')
        changed.push(...((answer.data ?? []) as ProjectTimesheet[]))
      }
      return { ids: rows.map(({ id }) => id), changed }
    },

    /** Hands in a week of all timesheets that somebody has for the project, or of none. */
    async submitWeek(projectId: string, weekStart: string, sheets: readonly SheetWeek[]) {
      const { data, error } = await client.rpc('submit_time_costs', {
        project: projectId,
        week: mondayOf(weekStart),
        sheets: sheets.map(({ timesheetId, readVersion, ...sheet }) => ({
          ...sheet,
          timesheet_id: timesheetId,
          read_version: readVersion,
        })),
      })
      if (error) fail('Failed to submit timesheet', error, 'Failed to submit timesheet.')
      return data as ProjectTimesheet[]
    },

    /** Takes a week back: nobody can approve it until it is handed in again. */
    async takeWeekBack({ id, version }: ReadWeek) {
      const { data, error } = await client.rpc('take_back_time_costs', { week_id: id, read_version: version })
      if (error) fail('Failed to take back timesheet', error, 'Failed to take back timesheet.')
      return data as ProjectTimesheet[]
    },

    /**
     * Fails where the week has changed since it was read. Other figures go along with the answer, so that nobody reads
     * one without the other. The crew member hears of it from the server: their devices follow the row.
     */
    async updateTimesheetStatus(
      { id, version }: ReadWeek,
      status: 'approved' | 'rejected',
      reason: string | null = null,
      adjusted: Adjustment | null = null,
    ) {
      const { data, error } = await client
        .rpc('review_time_costs', {
          week_id: id,
          read_version: version,
          new_status: status,
          reason: status === 'rejected' ? reason : null,
          adjusted,
        })
        .single()
      if (error) fail(`Failed to ${status} timesheet`, error, `Failed to ${status} timesheet.`)
      return data as ProjectTimesheet
    },

    /** Changes the figures of a week that is under review. What the crew member handed in is kept beside them. */
    async adjustTimesheet(id: string, adjusted: Adjustment): Promise<ProjectTimesheet> {
      if (!uid) throw new Error('Not authenticated.')
      const { data: row, error } = await client
        .from(table)
        .select('version, status')
        .eq('id', id)
        .maybeSingle()
      if (error || !row) fail('Failed to read timesheet for adjustment', error, 'Timesheet not found.')
      const { version, status } = row as unknown as ProjectTimesheet
      if (status === 'approved') throw new Error('Cannot adjust an already-approved timesheet.')
      const answer = await client
        .rpc('review_time_costs', { week_id: id, read_version: version, adjusted })
        .single()
      if (answer.error) fail('Failed to adjust timesheet', answer.error, 'Failed to adjust timesheet.')
      return answer.data as ProjectTimesheet
    },

    /** What the work of others has cost on the caller's projects; with those that wait for a review, if wanted. */
    async getTimeCostsForOwner({ includePending = false } = {}): Promise<ProjectTimesheet[]> {
      const { data, error } = await client
        .from(table)
        .select()
        .eq('owner_uid', uid ?? '')
        .in('status', includePending ? ['approved', 'submitted'] : ['approved'])
        .order('week_start')
      if (error) fail('Failed to load time costs', error, 'Failed to load timesheets.')
      return (data ?? []) as ProjectTimesheet[]
    },
  }
}

export type TimeCostSyncService = ReturnType<typeof createTimeCostSyncService>
