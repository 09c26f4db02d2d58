import { render, screen, waitFor } from '@testing-library/react'
import userEvent from '@testing-library/user-event'
import { expect, it } from 'vitest'
import { Button } from '.'
import { TooltipLayer } from './TooltipLayer'

it('tells a finger why a button does nothing, until it taps elsewhere', async () => {
  render(
    <>
      <Button disabledReason="You are offline">Search</Button>
      <Button>Next</Button>
      <TooltipLayer />
    </>,
  )
  const tap = (name: string) =>
    userEvent.pointer({ keys: '[TouchA]', target: screen.getByRole('button', { name }) })
  await tap('Search')
  expect(await screen.findByText('You are offline')).toBeVisible()
  await tap('Next')
  await waitFor(() => expect(screen.queryByText('You are offline')).toBeNull())
})
