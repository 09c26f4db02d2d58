import { cleanup, fireEvent, render, screen } from '@testing-library/react'
import { afterEach, expect, test } from 'vitest'
import { syncEngineState } from '@/data/sync'
import { SignOutDialog } from './SignOutDialog'

afterEach(() => {
  cleanup()
  syncEngineState.pendingCount = 0
})

test('whoever leaves a device that others use, too, reads which of their work nobody else has yet', () => {
  syncEngineState.pendingCount = 2
  render(<SignOutDialog onClose={() => {}} onSignOut={async () => true} />)
  const warning = /2 changes are only on this device/
  expect(screen.getByText(warning)).toBeVisible()
  fireEvent.click(screen.getByRole('radio', { name: 'Remove it' }))
  expect(screen.queryByText(warning)).toBeNull()
})
