import { fireEvent, render, screen } from '@testing-library/react'
import { expect, test, vi } from 'vitest'
import { confirmIdentity } from '@/data/auth/confirmIdentity'
import { ProofDialog } from './ProofDialog'

vi.mock('@/data/auth/confirmIdentity', () => ({ confirmIdentity: vi.fn() }))

test('says that the current password is wrong, where no address was asked for', async () => {
  vi.spyOn(console, 'warn').mockImplementation(() => {})
  vi.mocked(confirmIdentity).mockRejectedValue(Object.assign(new Error(), { code: 'invalid_credentials' }))
  render(<ProofDialog title="New password" action="Change" onProven={async () => {}} onClose={() => {}} />)
  fireEvent.change(screen.getByLabelText('Current password'), { target: { value: 'old' } })
  fireEvent.click(screen.getByRole('button', { name: 'Change' }))
  expect(await screen.findByText('This is not your current password.')).toBeVisible()
})
