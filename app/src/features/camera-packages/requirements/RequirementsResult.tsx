/*
 * Shows a read-only summary of the generated gear that follows from the requirements. The
 * project's `categories` and `temporaryGear` are joined and filtered by `groupsOf`; the groups it
 * returns feed the header counts, the unit total and the item lists. Nothing is written back, so
 * the panel changes only when the project, the `letter` or the screen width does. On a phone the
 * lists stay folded behind the header until it is tapped.
 */
import { ChevronDown } from 'lucide-react'
import { useMemo, useState } from 'react'
import { Link } from 'react-router'
import { useProject } from '@/core/projects'
import { camerasOf, categoryDisplayName } from '@/data/projects'
import { useTranslation } from '@/i18n'
import { Tapes } from '@/shared/components'
import { useMediaQuery } from '@/shared/hooks/ui/useMediaQuery'
import type { Category, GearItem } from '@/types'
import './RequirementsResult.css'

/** The categories that follow the requirements; the other generated ones follow the camera package. */
const fromRequirements = new Set(['Lenses', 'Mattebox + Filter', 'Camera Accessories', 'Media', 'Carts'])

/**
 * A category cut down to its matching items. The `id` serves as React key, so it must be unique
 * across both lists that are joined.
 */
interface ResultGroup {
  id: string
  name: string
  items: GearItem[]
}

/**
 * Categories left without a match return an empty array, which `flatMap` drops, so a group holds
 * at least one item.
 */
function groupsOf(categories: readonly Category[], letter: string | undefined): ResultGroup[] {
  return categories.flatMap(({ id, name, items }) => {
    const shown = items.filter((item) => {
      // The category an item was generated for wins over the one it sits in now. An item generated
      // as 'Media' still counts after a move, but is listed under its present category.
      const category = item.generatedAs?.category ?? name
      if (item.source !== 'camera-package' || !fromRequirements.has(category)) return false
      const cameras = camerasOf(item)
      // All cameras share a lens that is for none of them.
      const isShared = cameras.length === 0 && category === 'Lenses'
      // With letter 'B', an item for cameras A and B stays, one for A alone goes, and one for no
      // camera stays only if it is a lens. Without a letter the cameras do not matter.
      return !letter || isShared || cameras.some((camera) => camera.letter === letter)
    })
    return shown.length ? [{ id, name, items: shown }] : []
  })
}

interface RequirementsResultProps {
  projectId: string
  /** Limits the list to what the camera with this letter gets. */
  letter?: string
}

/** What the requirements put on the gear list, as it stands now. */
export function RequirementsResult({ projectId, letter }: RequirementsResultProps) {
  const { t } = useTranslation()
  const project = useProject(projectId)
  const isPhone = useMediaQuery('(max-width: 767px)')
  const [isOpen, setIsOpen] = useState(false)
  // `useProject` may give nothing, in which case both lists are undefined and the groups come out
  // empty.
  const { categories, temporaryGear } = project ?? {}
  const groups = useMemo(
    () => groupsOf([...(categories ?? []), ...(temporaryGear ?? [])], letter),
    [categories, temporaryGear, letter],
  )
  // Adds up pieces, while the counts in the header are rows: one row with quantity 4 adds 4 here
  // and 1 there. Quantities that are missing or not numeric count as 0, so '3', 2 and 'x' give 5.
  const units = groups
    .flatMap(({ items }) => items)
    .reduce((sum, { quantity }) => sum + (Number(quantity) || 0), 0)
  const title = t('project.requirements.result.title', 'On the gear list')
  // Built once because it sits in a button on a phone with units to show, and in a plain `div`
  // otherwise.
  const head = (
    <>
      <span className="caps">{title}</span>
      {units > 0 && <b>{units}</b>}
      <span className="counts">
        {groups.map(({ id, name, items }) => (
          <span key={id}>
            {categoryDisplayName(t, name)} {items.length}
          </span>
        ))}
      </span>
    </>
  )
  return (
    <aside className="ui-card req-result" aria-label={title}>
      {isPhone && units > 0 ? (
        <button type="button" className="head" aria-expanded={isOpen} onClick={() => setIsOpen(!isOpen)}>
          {head}
          <ChevronDown />
        </button>
      ) : (
        <div className="head">{head}</div>
      )}
      {units === 0 && (
        <p className="secondary">
          {t(
            'project.requirements.result.empty',
            'Lenses, media, filters and carts that you choose here appear on the gear list at once.',
          )}
        </p>
      )}
      {(!isPhone || isOpen) &&
        groups.map(({ id, name, items }) => (
          <section key={id}>
            <p className="caps">{categoryDisplayName(t, name)}</p>
            <ul aria-label={categoryDisplayName(t, name)}>
              {items.map((item) => (
                <li key={item.id}>
                  <span className="qty">
                    {item.quantity}
                    <i>×</i>
                  </span>
                  <span className="grow">{item.name}</span>
                  <Tapes cameras={camerasOf(item).map(({ index }) => index)} />
                </li>
              ))}
            </ul>
          </section>
        ))}
      {units > 0 && (!isPhone || isOpen) && (
        <Link className="ui-button" to="?tab=gear-list">
          {t('project.requirements.result.open', 'Open gear list')}
        </Link>
      )}
    </aside>
  )
}
