import { act, render, screen } from '@testing-library/react'
import { expect, it } from 'vitest'
import { syncEngineState } from '@/data/sync'
import { endInitialLoads, expectSync } from '@/data/sync/listeners/initialLoads'
import { updatePublicStatus } from '@/data/sync/syncEngine'
import { MissingRecord } from './MissingRecord'

it('says that a record is not here only after the server was heard, also on a device that had all before', () => {
  const hear = () => {
    syncEngineState.isProcessingOutbox = false
    endInitialLoads('me', true)
    updatePublicStatus()
  }
  const isMissing = () => screen.queryByText('This quote is not here') !== null
  render(<MissingRecord title="This quote is not here" />)
  expect(isMissing()).toBe(true)
  for (const _start of ['new device', 'a day later']) {
    act(() => expectSync('me'))
    expect(isMissing()).toBe(false)
    screen.getByText('Your data is still arriving on this device')
    act(hear)
    expect(isMissing()).toBe(true)
  }
  act(() => expectSync('me'))
  act(() => {
    syncEngineState.isOnline = false
    updatePublicStatus()
  })
  expect(isMissing()).toBe(true)
})
