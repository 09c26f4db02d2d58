/*
 * Runs the list of blocks through real React state, so that each change comes back as new input,
 * and checks the words and fields shown for a block. The last test holds every preset against what
 * the law asks of an invoice.
 */
import { act, render, renderHook, screen } from '@testing-library/react'
import { useState } from 'react'
import { expect, it } from 'vitest'
import { type DocKind, defaultBlocks, type LayoutBlock, missingByLaw } from '@/data/pdf-templates'
import { BlockInspector } from './BlockInspector'
import { layoutPresets } from './presets'
import { useLayoutSectionsModel } from './useLayoutSectionsModel'

it('adds, moves and removes the parts of a paper', () => {
  const { result } = renderHook(() => {
    const [blocks, onChange] = useState(defaultBlocks('invoice'))
    return useLayoutSectionsModel({ blocks, onChange })
  })
  // A function, since each render replaces result.current: a list read once would stay that of the
  // first render.
  const kinds = () => result.current.enabledSections.map(({ kind }) => kind)
  const offered = () => result.current.addableKinds.map(({ kind }) => kind)
  expect(offered()).toContain('customText')
  expect(offered()).not.toContain('header')

  act(() => void result.current.add('customText'))
  expect(kinds().slice(-3)).toEqual(['payment', 'customText', 'footer'])
  expect(offered()).toContain('customText')
  // The first move puts the header behind the address. The second aims at -1, below the list, and
  // must change nothing.
  act(() => result.current.move(0, 1))
  act(() => result.current.move(0, -1))
  expect(kinds().slice(0, 2)).toEqual(['address', 'header'])
  // toggleOff goes by id, not by kind; the standard header has its kind as its id.
  act(() => result.current.toggleOff('header'))
  expect(offered()).toContain('header')
  act(() => result.current.applyPreset('classic', 'deliveryNote'))
  expect(kinds()).not.toContain('totals')
})

it('names beside a part the papers that it is for', () => {
  const [block] = defaultBlocks('invoice')
  const papersOf = (visibility: LayoutBlock['visibility']) => {
    const blocks = block ? [{ ...block, ...(visibility && { visibility }) }] : []
    const { result } = renderHook(() => useLayoutSectionsModel({ blocks, onChange: () => {} }))
    return result.current.enabledSections[0]?.papers
  }
  expect(papersOf(undefined)).toBe('')
  expect(papersOf({ customerType: 'consumer', countryCode: ['CH', 'AT'], minLineCount: 5 })).toBe(
    'Private persons, Switzerland, Austria, from 5 lines on',
  )
})

it('asks for a number of lines only where papers have lines', () => {
  const block: LayoutBlock = { id: 'letter', kind: 'mahnungLetterBody' }
  const fieldIn = (docKind: DocKind, minLineCount?: number) => {
    const asked = { ...block, ...(minLineCount && { visibility: { minLineCount } }) }
    const { unmount } = render(<BlockInspector block={asked} docKind={docKind} onChange={() => {}} />)
    const field = screen.queryByLabelText('From so many lines on')
    // Without this the next query could meet the field of the former render. The node found stays
    // a valid object, so it can still be told from null.
    unmount()
    return field
  }
  expect(fieldIn('invoice')).not.toBeNull()
  expect(fieldIn('mahnung')).toBeNull()
  expect(fieldIn('mahnung', 2)).not.toBeNull() // or nobody could take it back
})

it('offers only presets with which an invoice is whole', () => {
  for (const { blocksFor } of layoutPresets) expect(missingByLaw('invoice', blocksFor('invoice'))).toEqual([])
})
