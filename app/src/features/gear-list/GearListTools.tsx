/*
 * Draws the controls above the gear list: departments, permanent or temporary gear, gear sources
 * and search, and on wide screens also reordering and the summary panel. The screen width decides
 * between two layouts, which share their row counts, offers and filter state through the same
 * hooks. Choosing a part of the list lifts the change filter first and then writes section and
 * view mode to the view store.
 */
import { PanelRight, Search } from 'lucide-react'
import { memo, useState } from 'react'
import { gearSections, sectionName, sectionOf } from '@/data/projects'
import { useTranslation } from '@/i18n'
import { IconButton, Segmented } from '@/shared/components'
import { GearSourceButton } from '@/shared/components/projects/GearSourceButton'
import { useGearSources } from '@/shared/contexts/registries'
import { TopLineActions } from '@/shared/contexts/topLine'
import { setDiffFilter, useDiffFilter } from '@/shared/hooks/projects/useDiffFilter'
import { useMediaQuery } from '@/shared/hooks/ui/useMediaQuery'
import { classNames } from '@/shared/utils/classNames'
import { GearViewToggle } from './GearViewToggle'
import { type GearListView, useGearList, useGearListView, useHolderShallow } from './gearListView'
import { ReorderModeToggle } from './ReorderModeToggle'
import { CategorySearchToolbar } from './search/CategorySearchToolbar'
import { useSummaryPanel } from './summary/useSummaryPanel'
import './GearListTools.css'

/** How many rows each department has. */
function useRowCounts(): Record<string, number> {
  // The selector builds a new object on each run, so the result has to be compared by its values;
  // by identity each run would look like a change.
  return useHolderShallow((project) => {
    const counts: Record<string, number> = { temporary: 0 }
    // Starting at zero gives an empty department a number too. Categories of one section add up:
    // two with 3 and 4 rows give 7.
    for (const section of gearSections) counts[section] = 0
    for (const category of project?.categories ?? [])
      counts[sectionOf(category)] = (counts[sectionOf(category)] ?? 0) + category.items.length
    for (const { items } of project?.temporaryGear ?? [])
      counts.temporary = (counts.temporary ?? 0) + items.length
    return counts
  })
}

/**
 * It takes no props, so a redraw of the parent stops here and only its own hooks draw it again.
 */
export const GearListTools = memo(function GearListTools() {
  // On narrow screens the line above the page takes the buttons.
  const hasTopLine = useMediaQuery('(max-width: 1023px)')
  return hasTopLine ? <CompactTools /> : <DeskTools />
})

/** The departments and dated gear that the list offers. A template has what was saved with it, and takes nothing dated. */
function useOffers(counts: Record<string, number>) {
  // On a template "special-setup" is offered only if it has rows: a count of 0 drops it, a count
  // of 2 keeps it. The temporary view is offered there while it has rows or is open, so that its
  // switch does not vanish under the user.
  const { isTemplate } = useGearList().holder
  const sources = useGearSources()
  const isTemporary = useGearListView(({ viewMode }) => viewMode === 'temporary')
  return {
    sources: isTemplate ? [] : sources,
    sections: gearSections.filter((value) => !isTemplate || value !== 'special-setup' || counts[value]),
    hasTemporary: !isTemplate || isTemporary || !!counts.temporary,
  }
}

/** Whether only one kind of change is shown, and the way to a part of the whole list. */
function useParts() {
  const { holder, view } = useGearList()
  const isFiltered = useDiffFilter(holder.id) !== 'all'
  // If the filter stayed on, the chosen part would still show only one kind of change. Fields that
  // are not named keep their value, so going to the temporary gear leaves the section in place for
  // the way back.
  const show = (part: Partial<GearListView>) => {
    setDiffFilter(holder.id, 'all')
    view.setState(part)
  }
  return { isFiltered, show }
}

function DeskTools() {
  const { t } = useTranslation()
  const { holder, view } = useGearList()
  const isWide = useMediaQuery('(min-width: 1400px)')
  const panel = useSummaryPanel()
  const { isFiltered, show } = useParts()
  const counts = useRowCounts()
  const { sources, sections, hasTemporary } = useOffers(counts)
  const section = useGearListView((state) => state.section)
  const viewMode = useGearListView((state) => state.viewMode)
  // Switching this mode also clears addingTo, since the list shows the add row of a target even
  // while reordering.
  const isReordering = useGearListView((state) => state.isReordering)
  return (
    <div className="tools">
      <Segmented
        label={t('gearList.sections.label', 'Department')}
        // The temporary gear is one list for all departments, as are changed rows: choosing one of them leads back.
        value={isFiltered || viewMode === 'temporary' ? 'temporary' : section}
        onChange={(next) => {
          // The segments here are departments only, so the value "temporary" leaves all of them
          // unmarked. The check keeps it from being stored as a section. Choosing a department
          // sets "permanent" in the same write, which leaves the temporary view.
          if (next !== 'temporary') show({ section: next, viewMode: 'permanent' })
        }}
        segments={sections.map((value) => ({
          value,
          label: sectionName(t, value),
          count: counts[value] ?? 0,
        }))}
      />
      {hasTemporary && (
        <GearViewToggle
          viewMode={isFiltered ? null : viewMode}
          onChangeViewMode={(next) => show({ viewMode: next })}
          temporaryCount={counts.temporary}
        />
      )}
      <span className="grow" />
      {sources.map((source) => (
        <GearSourceButton key={source.id} source={source} projectId={holder.id} isCompact={!isWide} />
      ))}
      <CategorySearchToolbar />
      <ReorderModeToggle
        active={isReordering}
        onToggle={(active) => view.setState({ isReordering: active, addingTo: null })}
      />
      {panel.canClose && (
        <IconButton
          icon={PanelRight}
          label={t('gearList.summary.panel', 'Draw and warnings')}
          pressed={panel.isOpen}
          onClick={panel.toggle}
        />
      )}
    </div>
  )
}

function CompactTools() {
  const { t } = useTranslation()
  const { holder, view } = useGearList()
  // Unlike on the desk, a count of zero is left out here: spreading 0 adds nothing to the segment,
  // while 12 adds a count of 12.
  const counts = useRowCounts()
  const { sources, sections, hasTemporary } = useOffers(counts)
  const section = useGearListView((state) => state.section)
  const viewMode = useGearListView((state) => state.viewMode)
  // Local state is enough, because only this layout can hide the search field.
  const [isSearching, setIsSearching] = useState(false)
  // While filtered, the value of the switch is null. "Temporary" is a segment of its own in this
  // layout and would be marked by mistake.
  const { isFiltered, show } = useParts()
  const toggleSearch = () => {
    setIsSearching(!isSearching)
    // Cleared on opening and on closing alike: text left in a hidden field would go on narrowing
    // the list with nothing on screen to show why.
    view.setState({ query: '' })
  }
  return (
    <div className={classNames('tools', isSearching && 'is-searching')}>
      <TopLineActions>
        {sources.map((source) => (
          <GearSourceButton key={source.id} source={source} projectId={holder.id} isCompact />
        ))}
        <IconButton
          icon={Search}
          label={t('gearList.search.label', 'Search gear list')}
          pressed={isSearching}
          onClick={toggleSearch}
        />
      </TopLineActions>
      {isSearching && <CategorySearchToolbar autoFocus />}
      <Segmented
        label={t('gearList.sections.label', 'Department')}
        pills
        value={isFiltered ? null : viewMode === 'temporary' ? 'temporary' : section}
        onChange={(next) =>
          show(next === 'temporary' ? { viewMode: 'temporary' } : { section: next, viewMode: 'permanent' })
        }
        segments={[
          ...sections.map((value) => ({
            value,
            label: sectionName(t, value),
            ...(counts[value] && { count: counts[value] }),
          })),
          ...(hasTemporary
            ? [
                {
                  value: 'temporary' as const,
                  label: t('temporaryItems.viewToggle.temporary', 'Temporary'),
                  ...(counts.temporary && { count: counts.temporary }),
                },
              ]
            : []),
        ]}
      />
    </div>
  )
}
