import { act, renderHook } from '@testing-library/react'
import { useState } from 'react'
import { expect, it } from 'vitest'
import { defaultBlocks, missingByLaw } from '@/data/pdf-templates'
import { layoutPresets } from './presets'
import { useLayoutSectionsModel } from './useLayoutSectionsModel'

it('adds, moves and removes the parts of a paper', () => {
  const { result } = renderHook(() => {
    const [blocks, onChange] = useState(defaultBlocks('invoice'))
    return useLayoutSectionsModel({ blocks, onChange })
  })
  const kinds = () => result.current.enabledSections.map(({ kind }) => kind)
  const offered = () => result.current.addableKinds.map(({ kind }) => kind)
  expect(offered()).toContain('customText')
  expect(offered()).not.toContain('header')

  act(() => void result.current.add('customText'))
  expect(kinds().slice(-3)).toEqual(['payment', 'customText', 'footer'])
  expect(offered()).toContain('customText')
  act(() => result.current.move(0, 1))
  act(() => result.current.move(0, -1))
  expect(kinds().slice(0, 2)).toEqual(['address', 'header'])
  act(() => result.current.toggleOff('header'))
  expect(offered()).toContain('header')
  act(() => result.current.applyPreset('classic', 'deliveryNote'))
  expect(kinds()).not.toContain('totals')
})

it('offers only presets with which an invoice is whole', () => {
  for (const { blocksFor } of layoutPresets) expect(missingByLaw('invoice', blocksFor('invoice'))).toEqual([])
})
