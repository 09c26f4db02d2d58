import { dayMs } from '@common/wallTime'
import { needBackendClient } from '@/data/backendClient'

export const usagePeriods = ['week', 'month', 'year', 'all'] as const
export type UsagePeriod = (typeof usagePeriods)[number]

/** What people use, of those who sync. Names appear only if several accounts have them. */
export interface UsageFigures {
  adoption: { activeUsers: number; totalProjects: number }
  customDevices: readonly { name: string; brand: string; count: number }[]
  autoGearRules: readonly { triggerName: string; count: number }[]
  cameraPackages: readonly { parentDeviceName: string; count: number }[]
  /** How many others plan a shared project with its owner. */
  collaboration: { sharedProjects: number; avgCollaborators: number }
  /** By the path of their page. */
  tools: readonly { tool: string; count: number }[]
  /** How many projects have gear of a house; without an id stand all that have no name for everybody. */
  rentalHouses: readonly { id: string | null; count: number }[]
  subrentals: number
  entities: Readonly<Partial<Record<'project' | 'camera' | 'device' | 'rule', number>>>
}

const daysAgo = (now: Date, days: number) => new Date(now.getTime() - days * dayMs)

function startOf(period: UsagePeriod, now: Date): Date | null {
  switch (period) {
    case 'week':
      return daysAgo(now, 7)
    case 'month':
      return daysAgo(now, 30)
    case 'year':
      return new Date(now.getFullYear(), 0, 1)
    case 'all':
      return null
  }
}

/** How the system is used, for administrators; the server refuses everybody else. */
export async function getAdminUsageAnalytics(period: UsagePeriod, now = new Date()): Promise<UsageFigures> {
  const client = await needBackendClient()
  const { data } = await client
    .rpc('get_admin_usage_analytics', { start_date: startOf(period, now), end_date: null })
    .throwOnError()
  return data as UsageFigures
}
