import { useCallback } from 'react'
import { gearItemOf } from '@/core/projects'
import { AnchoredMenu } from '@/shared/components'
import { useGearList, useGearListView, useHolder } from '../gearListView'
import { ProviderMenu } from '../providers/ProviderMenu'
import { focusRow } from './rowFocus'
import { useItemMenu } from './useItemMenu'

/** The menu of whichever row asked for one: hundreds of rows need no menu each. */
export function RowMenu() {
  const { view } = useGearList()
  const menu = useGearListView((state) => state.menu)
  const contents = useItemMenu()
  // The menu renders again with its row: its entries show what the row has now.
  useHolder((project) => gearItemOf(project, menu?.itemIds[0] ?? ''))
  const close = useCallback(() => {
    const row = view.getState().menu?.anchor.closest<HTMLElement>('[data-row-id]')
    view.setState({ menu: null })
    if (row) focusRow(row)
  }, [view])
  if (!menu) return null
  const { kind, itemIds, anchor } = menu
  const key = `${itemIds.join()} ${kind}`
  if (kind === 'provider') return <ProviderMenu key={key} itemIds={itemIds} anchor={anchor} onClose={close} />
  return (
    <AnchoredMenu
      key={key}
      anchor={anchor}
      align={kind === 'row' ? 'end' : 'start'}
      isSheetOnPhones={kind === 'status'}
      items={contents[kind](itemIds)}
      onClose={close}
    />
  )
}
