import { useMediaQuery } from '@/shared/hooks/ui/useMediaQuery'
import { getSetting, setSetting } from '@/shared/services/settings'
import { useGearList, useGearListView } from '../gearListView'

const settingKey = 'gearSummaryOpen'

/** Whether the panel beside the list shows. Narrow windows let a person close it and keep that. */
export function useSummaryPanel() {
  const { holder, view } = useGearList()
  // What cameras draw is planned in the project.
  const hasRoom = useMediaQuery('(min-width: 1024px)') && !holder.isTemplate
  const isWide = useMediaQuery('(min-width: 1280px)')
  // On narrower screens the names of the rows need the width.
  const isRoomy = useMediaQuery('(min-width: 1180px)')
  const chosen = useGearListView((state) => state.isPanelOpen) ?? getSetting<boolean | null>(settingKey, null)
  const isOpen = hasRoom && (isWide || (chosen ?? isRoomy))
  return {
    isOpen,
    canClose: hasRoom && !isWide,
    toggle: () => {
      setSetting(settingKey, !isOpen)
      view.setState({ isPanelOpen: !isOpen })
    },
  }
}
