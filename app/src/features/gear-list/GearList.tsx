import { type ReactNode, useMemo, useState } from 'react'
import { useLocation } from 'react-router'
import { useProjectAccess } from '@/core/collab'
import type { GearHolder } from '@/core/projects/gearHolders'
import { useDiffFilter } from '@/shared/hooks/projects/useDiffFilter'
import { useFocusDeepLink } from '@/shared/hooks/projects/useFocusDeepLink'
import { useMediaQuery } from '@/shared/hooks/ui/useMediaQuery'
import { useGearListActions } from './actions/useGearListActions'
import { AddItemRequest } from './adding/AddItemRequest'
import { Composer } from './adding/Composer'
import { GearListBody } from './GearListBody'
import { GearListDialogs } from './GearListDialogs'
import { GearListTools } from './GearListTools'
import { createGearListStore, GearListContext, useGearList, useGearListView } from './gearListView'
import { RowFacts } from './rows/RowFacts'
import { FoldedWarnings } from './summary/CompatibilityWarnings'
import { SummaryPanel } from './summary/SummaryPanel'
import { useCompatibilityCheck } from './summary/useCompatibilityCheck'
import { useSummaryPanel } from './summary/useSummaryPanel'
import './GearList.css'

/** Apart from the list, so that an edit renders this alone. */
function CompatibilityCheck() {
  useCompatibilityCheck()
  return null
}

/** A link of another screen leads to a row or a category. */
function FocusLink() {
  const { holder, view } = useGearList()
  const { search } = useLocation()
  const project = holder.find()
  useFocusDeepLink({
    activeProject: project && {
      ...project,
      // A link may name a category of the temporary gear too.
      categories: [...project.categories, ...project.temporaryGear],
    },
    locationSearch: search,
    // The list finds a row by itself, also in the temporary gear, and fades its tint.
    setHighlightedItemId: (id) => id && view.setState({ wantedItemId: id }),
    setCategoryJumpId: (id) => view.setState(({ wantedItemId }) => ({ wantedItemId: wantedItemId ?? id })),
  })
  return null
}

function SidePanel() {
  return useSummaryPanel().isOpen && <SummaryPanel />
}

function PhoneComposer() {
  const { holder, view } = useGearList()
  const isPhone = useMediaQuery('(max-width: 767px)')
  const isBusy = useGearListView(({ isReordering, selected }) => isReordering || selected.size > 0)
  // A row that is added would be hidden by the filter.
  const isFiltered = useDiffFilter(holder.id) !== 'all'
  const { canEdit } = useProjectAccess(holder.id)
  if (!isPhone || isBusy || isFiltered || !canEdit) return null
  return <Composer onScanRequested={(categoryId) => view.setState({ scanningFor: categoryId })} />
}

interface GearListProps {
  /** Whose gear it is; another one needs a list of its own, with a `key`. */
  holder: GearHolder
  /** Stands above the tools. */
  above?: ReactNode
  /** Stands between the tools and the rows. */
  notices?: ReactNode
}

/** Gear in its categories, with all that is done to it. */
export function GearList({ holder, above, notices }: GearListProps) {
  const [view] = useState(createGearListStore)
  const actions = useGearListActions(holder, view)
  const context = useMemo(() => ({ holder, view, actions }), [holder, view, actions])
  return (
    <GearListContext value={context}>
      <RowFacts>
        <CompatibilityCheck />
        <FocusLink />
        <AddItemRequest />
        <div className="gear-list">
          {above}
          <GearListTools />
          {notices}
          <FoldedWarnings />
          <div className="body">
            <GearListBody />
            <SidePanel />
          </div>
          <PhoneComposer />
          <GearListDialogs />
        </div>
      </RowFacts>
    </GearListContext>
  )
}
