/*
 * Renders the result with a summary from the real `summarizePower` and reads the sentence that
 * stands in for a runtime.
 */
import { render, screen } from '@testing-library/react'
import { expect, it } from 'vitest'
import { summarizePower } from '@/data/devices'
import { appContexts, type DevicesSlice } from '@/shared/contexts/appContexts'
import { PowerResult } from './PowerResult'

it.each([
  ['', 'Choose a camera to see how long a battery lasts.'],
  ['Photo body', 'Enter the missing draw to see how long a battery lasts.'],
])('says what a runtime lacks where the camera is “%s”', (camera, sentence) => {
  // The camera has an entry but no draw in it, which makes its draw unknown. The empty name in the
  // first case chooses no camera at all.
  const deviceCatalog = { cameras: { 'Photo body': {} } } as unknown as DevicesSlice['deviceCatalog']
  render(
    <appContexts.devices value={{ deviceCatalog } as unknown as DevicesSlice}>
      <PowerResult summary={summarizePower({ camera }, deviceCatalog)} />
    </appContexts.devices>,
  )
  expect(screen.getByRole('status')).toHaveTextContent(sentence)
})
