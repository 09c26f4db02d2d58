/*
 * Checks that the card, rendered without a network, says the state is unknown rather than claiming
 * that no password is set.
 */
import { render, screen } from '@testing-library/react'
import { expect, it, vi } from 'vitest'
import { EncryptionCard } from './EncryptionCard'

it('never says without a network that no password is set: nobody has asked the server', () => {
  // The getter is replaced before rendering, so that the first render already counts as offline.
  vi.spyOn(navigator, 'onLine', 'get').mockReturnValue(false)
  render(<EncryptionCard />)
  expect(screen.getByText('You are offline. Whether it is set shows with a network.')).toBeTruthy()
  expect(screen.queryByText(/^Not set/)).toBeNull()
})
