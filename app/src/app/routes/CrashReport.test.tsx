import { fireEvent, render, screen } from '@testing-library/react'
import userEvent from '@testing-library/user-event'
import { expect, test, vi } from 'vitest'
import { crashReportService } from '@/data/crash-reports'
import { ErrorBoundary } from '@/shared/components/ErrorBoundary'
import { PageFailure } from './PageFailure'

function BrokenList(): never {
  throw new Error('No list')
}

test('who reports a fault says what goes along, and keeps the note until it has arrived', async () => {
  vi.spyOn(console, 'error').mockImplementation(() => {})
  const submit = vi
    .spyOn(crashReportService, 'submitCrashReport')
    .mockResolvedValueOnce({ success: false, error: 'offline' })
    .mockResolvedValueOnce({ success: true })
  render(
    <ErrorBoundary fallback={(...failure) => <PageFailure failure={failure} />}>
      <BrokenList />
    </ErrorBoundary>,
  )
  await userEvent.click(screen.getByRole('button', { name: 'Report this fault' }))
  await userEvent.type(await screen.findByRole('textbox'), 'Opened it')
  expect(submit).not.toHaveBeenCalled()
  await userEvent.click(screen.getByRole('button', { name: 'Send' }))
  expect(await screen.findByText(/was not sent/)).toBeVisible()
  fireEvent.online(window)
  await userEvent.click(screen.getByRole('button', { name: 'Send' }))
  expect(await screen.findByRole('status')).toHaveTextContent('it has arrived')
  expect(submit).toHaveBeenLastCalledWith(
    expect.objectContaining({
      error_message: 'No list',
      user_note: 'Opened it',
      component_stack: expect.stringContaining('BrokenList'),
    }),
  )
})
