/*
 * Drives the feedback form as a user would, through four submissions: an impossible runtime, no
 * signed-in user, a valid report and a repeated one. Only the sending function is replaced, so
 * validation, the setup key and the messages are the real ones.
 */
import { cleanup, render, screen } from '@testing-library/react'
import userEvent from '@testing-library/user-event'
import { expect, it, vi } from 'vitest'
import { FeedbackError, submitRuntimeFeedback } from '@/data/devices/services/runtimeFeedback'
import { type AuthSlice, appContexts } from '@/shared/contexts/appContexts'
import { toastStore } from '@/shared/services/showToast'
import { UserFeedbackPanel } from './UserFeedbackPanel'

// The rest of the module stays real, FeedbackError above all: the panel recognises a duplicate by
// instanceof.
vi.mock(import('@/data/devices/services/runtimeFeedback'), async (load) => ({
  ...(await load()),
  submitRuntimeFeedback: vi.fn(),
}))

/**
 * The motors are out of order on purpose; the key expected below has them sorted.
 */
const cameraPackage = { id: 'a', camera: 'Body', battery: 'Brick', fizMotors: ['Y', 'X'] }

/**
 * Renders a new form, fills it in and returns the text of the latest message. Callers clean up in
 * between, or the labels would be found twice.
 */
async function send(user: AuthSlice['auth']['user'], runtime: string) {
  const value = { auth: { user } } as AuthSlice
  render(
    <appContexts.auth value={value}>
      <UserFeedbackPanel cameraPackage={cameraPackage} />
    </appContexts.auth>,
  )
  await userEvent.type(screen.getByLabelText('One battery lasted'), runtime)
  await userEvent.type(screen.getByLabelText('Batteries per day'), '6')
  await userEvent.click(screen.getByRole('button', { name: 'Send' }))
  return toastStore.getState().at(-1)?.message
}

it('sends what a battery really lasted, once, and only what can be true', async () => {
  const user = { uid: 'u', displayName: 'Ada', fullName: 'Ada', photoURL: null }
  // 30 hours exceed the limit of 24, so an error appears at the field and nothing is sent.
  await send(user, '30')
  expect(screen.getByText(/hours of one battery/)).toBeVisible()
  expect(submitRuntimeFeedback).not.toHaveBeenCalled()
  cleanup()

  // The figures are valid here, because the form checks them before it asks for a user.
  expect(await send(null, '1.5')).toBe('Please sign in to submit feedback')
  cleanup()

  // A decimal comma has to arrive as the number 1.5.
  expect(await send(user, '1,5')).toBe('Feedback submitted for review')
  // Unset parts stay as blanks between the bars, so each part keeps its place in the key.
  expect(submitRuntimeFeedback).toHaveBeenCalledWith({
    setupKey: 'Body|||||X+Y||Brick',
    userId: 'u',
    displayName: 'Ada',
    camera: 'Body',
    fields: { runtime: 1.5, batteriesPerDay: 6 },
  })
  cleanup()

  // A duplicate also closes the form, hence no button to send is left.
  vi.mocked(submitRuntimeFeedback).mockRejectedValueOnce(new FeedbackError('twice', 'DUPLICATE_PENDING'))
  expect(await send(user, '2')).toBe('You already have a pending submission')
  expect(screen.queryByRole('button', { name: 'Send' })).toBeNull()
})
