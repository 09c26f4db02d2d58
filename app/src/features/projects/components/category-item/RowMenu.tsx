import { AnchoredMenu } from '@/shared/components'
import { useGearList, useGearListView } from '../../hooks/gear-list/gearListView'
import { focusRow } from '../../hooks/gear-list/rowFocus'
import { useItemMenu } from './useItemMenu'

/** The menu of whichever row asked for one: hundreds of rows need no menu each. */
export function RowMenu() {
  const { view } = useGearList()
  const menu = useGearListView((state) => state.menu)
  const contents = useItemMenu()
  if (!menu || menu.kind === 'provider') return null
  return (
    <AnchoredMenu
      key={`${menu.itemId} ${menu.kind}`}
      anchor={menu.anchor}
      align={menu.kind === 'row' ? 'end' : 'start'}
      items={contents[menu.kind]([menu.itemId])}
      onClose={() => {
        view.setState({ menu: null })
        focusRow(menu.anchor.closest<HTMLElement>('[data-row-id]'))
      }}
    />
  )
}
