/*
 * Tests how a report is built and how the service holds it back while the server can't be reached.
 * The first import puts an in-memory IndexedDB in place for the queue, and a mocked `send` stands
 * in for the network.
 */
import 'fake-indexeddb/auto'
import { expect, test, vi } from 'vitest'
import { buildBugReportPayload } from '.'
import { createBugReportService } from './services/bugReportService'

const write = (subject: string) =>
  buildBugReportPayload({
    kind: 'fault',
    subject,
    description: 'Nothing comes out',
    page: '/share/p1/secret-token?x=1',
    details: ['page'],
  })

test('a report without a network waits, and leaves as soon as there is one', async () => {
  const send = vi.fn().mockResolvedValue('unreachable')
  const { submitBugReport, deliverBugReports } = createBugReportService(send)
  expect(await submitBugReport(write('first'))).toBe('waiting')
  expect(await submitBugReport(write('second'))).toBe('waiting')
  // Still unreachable: this run must keep both reports.
  await deliverBugReports()
  send.mockClear().mockResolvedValue('taken')
  // Two calls at once share one run, and the third finds an empty queue, so each report is sent
  // once.
  await Promise.all([deliverBugReports(), deliverBugReports()])
  await deliverBugReports()
  expect(send.mock.calls.map(([report]) => report.subject)).toEqual(['first', 'second'])
})

test('tells of the device only what its writer leaves in, and no secrets of an address', () => {
  const { system_info, recent_reports } = write('a')
  // The time goes along whatever the writer leaves out.
  expect(Object.keys(system_info)).toEqual(['url', 'timestamp'])
  expect(system_info.url).not.toContain('secret-token')
  expect(recent_reports).toEqual([])
})
