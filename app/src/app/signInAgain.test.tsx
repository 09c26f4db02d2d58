import { act, render, screen } from '@testing-library/react'
import { expect, it } from 'vitest'
import { type AuthSlice, appContexts } from '@/shared/contexts/appContexts'
import { eventBus } from '@/shared/services/eventBus'
import SessionExpiredReauthModalContainer from './modals/SessionExpiredReauthModalContainer'

it.each([
  ['signedIn', 1], // the server may refuse it all the same
  ['signedOut', 0],
] as const)('asks for the password again when sync needs it: %s', async (status, dialogs) => {
  render(
    <appContexts.auth value={{ auth: { user: null, status } } as AuthSlice}>
      <SessionExpiredReauthModalContainer />
    </appContexts.auth>,
  )
  await act(async () => eventBus.publish('account:sign-in-again'))
  await import('@/features/account')
  await expect.poll(() => screen.queryAllByRole('dialog', { name: 'Sign in again' })).toHaveLength(dialogs)
})
