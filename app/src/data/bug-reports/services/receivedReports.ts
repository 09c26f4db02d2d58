import { needBackendClient } from '@/data/backendClient'
import type { BugReport } from '../bugReport'

/** A report as the server keeps it: who wrote it and its pictures stand in the mail alone. */
export interface ReceivedReport extends Omit<BugReport, 'screenshots' | 'user_name' | 'user_email'> {
  /** ISO 8601. */
  created_at: string
  screenshot_count: number
}

/** The reports for administrators, the latest first. */
export async function listReceivedReports(): Promise<readonly ReceivedReport[]> {
  const client = await needBackendClient()
  const { data } = await client
    .from('bug_reports')
    .select()
    .order('created_at', { ascending: false })
    .limit(1000)
    .throwOnError()
  return data as ReceivedReport[]
}

export async function deleteReceivedReport(id: string): Promise<void> {
  await (await needBackendClient()).from('bug_reports').delete().eq('id', id).throwOnError()
}
