import { needBackendClient } from '@/data/backendClient'
import type { CrashReport } from './crashReportService'

/** A report as the server keeps it. */
export interface ReceivedCrash extends Omit<CrashReport, 'user_name' | 'user_email' | 'recent_reports'> {
  id: string
  /** ISO 8601. */
  received_at: string
  recent_reports: CrashReport['recent_reports'] | null
}

/** The reports for administrators, the latest first. */
export async function listReceivedCrashes(): Promise<readonly ReceivedCrash[]> {
  const client = await needBackendClient()
  const { data } = await client
    .from('crash_reports')
    .select()
    .order('received_at', { ascending: false })
    .limit(1000)
    .throwOnError()
  return data as ReceivedCrash[]
}

export async function deleteReceivedCrash(id: string): Promise<void> {
  await (await needBackendClient()).from('crash_reports').delete().eq('id', id).throwOnError()
}
