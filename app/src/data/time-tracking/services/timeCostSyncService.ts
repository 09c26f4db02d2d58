import { dayNumber, toDay } from '@common/wallTime'
import type { SupabaseClient } from '@supabase/supabase-js'
import { reportError } from '@/shared/services/logger'
import { weekOf } from '@/shared/utils/calendarDays'
import { nowIso } from '@/shared/utils/plain'

export type ReviewStatus = 'submitted' | 'approved' | 'rejected'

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

/** A day of it: times and sums, no notes. */
export interface WeekDay {
  date: string
  dayType: string
  callTime: string
  wrapTime: string
  breakMinutes: number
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
  /** Its Monday. */
  week_start: string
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

const fail = (problem: string, error: unknown, message: string): never => {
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
        .maybeSingle()
      if (error)
        reportError({ message: 'Failed to fetch submission status', error, source: 'timeCostSyncService' })
      return (data ?? null) as Pick<
        ProjectTimesheet,
        'id' | 'status' | 'rejection_reason' | 'submitted_at'
      > | null
    },

    /** The caller's own weeks of all projects. */
    async getOwnWeeks() {
      const { data, error } = await client
        .from(table)
        .select('project_id, week_start, status, rejection_reason')
        .eq('crew_uid', uid ?? '')
        .order('week_start', { ascending: false })
        .limit(200)
      if (error) fail('Failed to load submitted weeks', error, 'Failed to load timesheets.')
      return (data ?? []) as Pick<
        ProjectTimesheet,
        'project_id' | 'week_start' | 'status' | 'rejection_reason'
      >[]
    },

    async submitWeek(projectId: string, weekStart: string, summary: WeekSummary, entries: WeekDay[]) {
      const { error } = await client.rpc('submit_time_costs', {
        project: projectId,
        week: mondayOf(weekStart),
        week_summary: summary,
        week_entries: entries,
      })
      if (error) fail('Failed to submit timesheet', error, 'Failed to submit timesheet.')
    },

    /** The crew member hears of it from the server: their devices follow the row. */
    async updateTimesheetStatus(id: string, status: 'approved' | 'rejected', reason: string | null = null) {
      const now = nowIso()
      const { data, error } = await client
        .from(table)
        .update({
          status,
          updated_at: now,
          ...(status === 'approved'
            ? { approved_at: now, rejection_reason: null }
            : { approved_at: null, rejection_reason: reason }),
        })
        .eq('id', id)
        .select(
          'id, status, rejection_reason, crew_uid, owner_uid, project_id, project_name, week_start, summary',
        )
        .single()
      if (error) fail(`Failed to ${status} timesheet`, error, `Failed to ${status} timesheet.`)
      return data as unknown as Omit<ProjectTimesheet, 'entries'>
    },

    /** Changes the figures of a week that is under review. What the crew member handed in is kept beside them. */
    async adjustTimesheet(
      id: string,
      { summary, entries, note }: { summary?: WeekSummary; entries?: WeekDay[]; note?: string },
    ): Promise<ProjectTimesheet> {
      if (!uid) throw new Error('Not authenticated.')
      const { data: before, error } = await client
        .from(table)
        .select('id, summary, entries, original_summary, original_entries, status')
        .eq('id', id)
        .maybeSingle()
      if (error || !before) fail('Failed to read timesheet for adjustment', error, 'Timesheet not found.')
      const row = before as unknown as ProjectTimesheet
      if (row.status === 'approved') throw new Error('Cannot adjust an already-approved timesheet.')
      const now = nowIso()
      const answer = await client
        .from(table)
        .update({
          updated_at: now,
          producer_adjusted_at: now,
          producer_adjusted_by: uid,
          ...(summary && { summary }),
          ...(entries && { entries }),
          ...(typeof note === 'string' && { adjustment_note: note }),
          ...(!row.original_summary && { original_summary: row.summary }),
          ...(!row.original_entries && { original_entries: row.entries }),
        })
        .eq('id', id)
        .select()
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
