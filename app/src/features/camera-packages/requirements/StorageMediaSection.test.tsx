/*
 * Checks that a recording medium added without a device catalogue receives the camera's type once
 * the catalogue arrives. `Form` stands in for the parent: it keeps the package in state and prints
 * the stored types, so the test sees what was saved and not just what the fields show.
 */
import { fireEvent, render, screen } from '@testing-library/react'
import { useState } from 'react'
import { expect, it } from 'vitest'
import { appContexts, type DevicesSlice } from '@/shared/contexts/appContexts'
import type { CameraPackage } from '@/types'
import { StorageMediaList } from './StorageMediaSection'

/**
 * Keyed by the camera name that the package in `Form` carries.
 */
const cameras = { Mini: { recordingMedia: [{ type: 'Codex Compact Drive' }] } }

function Form({ catalog }: { catalog: object | null }) {
  const [cameraPackage, setPackage] = useState({ id: 'a', camera: 'Mini' } as CameraPackage)
  return (
    <appContexts.devices value={{ deviceCatalog: catalog } as unknown as DevicesSlice}>
      <StorageMediaList
        cameraPackage={cameraPackage}
        set={(path, value) => setPackage((before) => ({ ...before, [path]: value }))}
      />
      <output>{cameraPackage.storageMedia?.map(({ mediaType }) => mediaType || 'none').join()}</output>
    </appContexts.devices>
  )
}

it('gives a medium its type that was added before the catalogue was there', () => {
  const { rerender } = render(<Form catalog={null} />)
  fireEvent.click(screen.getByRole('button', { name: 'Add recording media' }))
  expect(screen.getByText('none')).toBeTruthy()
  // Rerendering keeps the component mounted, so both the added entry and the ref that remembers it
  // survive.
  rerender(<Form catalog={{ cameras }} />)
  expect(screen.getByText('Codex Compact Drive', { selector: 'output' })).toBeTruthy()
})
