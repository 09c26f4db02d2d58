import type { Session } from '@supabase/supabase-js'
import { beforeEach, expect, it, vi } from 'vitest'
import type { BackendClient } from '@/data/backendClient'
import { reportError } from '@/shared/services/logger'
import { createCrashReportService } from '.'

const rows: Record<string, unknown>[] = []
const answers: ({ message: string } | null)[] = []
const user = { id: 'u1', email: 'mia@example.com', user_metadata: { full_name: 'Mia' } }
const client = {
  from: () => ({
    insert: async (row: object) => {
      rows.push(row as Record<string, unknown>)
      return { error: answers.shift() ?? null }
    },
  }),
} as unknown as BackendClient
const ports = { loadClient: async () => client, readSession: async () => ({ user }) as unknown as Session }

beforeEach(() => {
  rows.length = 0
  vi.spyOn(console, 'error').mockImplementation(() => {})
})

it('sends what led up to the crash, but nobody’s name and no access rights', async () => {
  vi.stubGlobal('location', new URL('https://kelvora.example/share/s3cret/?token=t0ken#k3y'))
  const service = createCrashReportService(ports)
  const error = new Error('GET /sign/s3cret?auth_token=t0ken failed at https://mia:pa55@files.example')
  reportError({ message: 'Load failed /q/s3cret', error })
  const report = await service.buildCrashReport({ error, userNote: ' ' })
  expect(report).toMatchObject({
    user_name: 'Mia',
    user_email: 'mia@example.com',
    url: 'https://kelvora.example/share/…',
    user_note: null,
  })
  expect(report.recent_reports.at(-1)).toMatchObject({ lvl: 'error', msg: 'Load failed /q/…' })
  expect(await service.submitCrashReport(report)).toEqual({ success: true })
  expect(JSON.stringify(rows)).not.toMatch(/s3cret|t0ken|k3y|pa55|Mia|mia@/)
})

it('takes the next report after a wait, but a failed one at once', async () => {
  const service = createCrashReportService(ports)
  const report = await service.buildCrashReport({ error: 'plain text' })
  expect(report).toMatchObject({ error_name: 'UnknownError', error_message: 'plain text', error_stack: null })
  answers.push({ message: 'no such table' })
  expect(await service.submitCrashReport(report)).toEqual({ success: false, error: 'no such table' })
  expect(await service.submitCrashReport(report)).toEqual({ success: true })
  expect(await service.submitCrashReport(report)).toEqual({
    success: false,
    error: 'Please wait before submitting another report.',
  })
  const withoutBackend = createCrashReportService({ ...ports, loadClient: async () => null })
  expect(await withoutBackend.submitCrashReport(report)).toMatchObject({ success: false })
})
