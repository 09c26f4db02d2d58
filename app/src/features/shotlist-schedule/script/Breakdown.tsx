/*
 * Lists what a scene needs by category, and lets things be added and removed. The button opens a
 * menu of categories; choosing one sets adding, which shows that category with a text field even
 * while it has nothing in it. NewElement hands the typed text back through onDone, and
 * addToBreakdown checks it and writes it to the scene. The component keeps no copy of the list: it
 * renders what the scene it is given holds.
 */
import { Plus, X } from 'lucide-react'
import { useEffect, useRef, useState } from 'react'
import { getScenes, updateScene } from '@/core/preproduction'
import { breakdownLabel } from '@/data/call-sheets'
import { type BreakdownCategory, breakdownCategories, buildBreakdownIndex } from '@/data/preproduction'
import type { Scene } from '@/data/records/scenes'
import { useTranslation } from '@/i18n'
import { AnchoredMenu, Button, IconButton, SuggestField } from '@/shared/components'
import { useSceneNumber } from '../shell/SceneTag'
import './Breakdown.css'

/** Notes a thing that the scene needs, once. */
export function addToBreakdown(scene: Scene, category: string, element: string, description: string): void {
  // Line breaks and runs of spaces in selected text become single spaces, so " wool \n coat " is
  // noted as "wool coat".
  const name = element.replace(/\s+/g, ' ').trim()
  const listed = scene.breakdown?.[category] ?? []
  // Case does not count: "Wool Coat" is not added beside "wool coat", and the spelling that was
  // there first stays.
  if (!name || listed.some((other) => other.toLowerCase() === name.toLowerCase())) return
  // The update replaces the whole breakdown, so the other categories have to be copied along.
  updateScene(scene.id, { breakdown: { ...scene.breakdown, [category]: [...listed, name] } }, { description })
}

/** What a scene needs when it is shot. Words of the text get here by selecting them. */
export function Breakdown({ scene }: { scene: Scene }) {
  const { t } = useTranslation()
  const numberOf = useSceneNumber()
  const [menu, setMenu] = useState<Element | null>(null)
  const [adding, setAdding] = useState<BreakdownCategory | null>(null)
  // Follows the order of breakdownCategories. A category that lost its last element keeps an empty
  // list in the record but is not shown.
  const listed = breakdownCategories.filter((category) => scene.breakdown?.[category]?.length)
  // A category that is still empty stands last while something is typed for it, and moves to its
  // usual place once it has an element.
  const shown = adding && !listed.includes(adding) ? [...listed, adding] : listed
  const remove = (category: string, element: string) =>
    updateScene(
      scene.id,
      {
        breakdown: {
          ...scene.breakdown,
          [category]: (scene.breakdown?.[category] ?? []).filter((other) => other !== element),
        },
      },
      { description: t('script.breakdown.remove', 'Remove {name}', { name: element }) },
    )
  return (
    <aside
      className="breakdown"
      aria-label={`${t('script.breakdown.title', 'Breakdown')} ${numberOf(scene)}`}
    >
      <h4>{t('script.breakdown.title', 'Breakdown')}</h4>
      {shown.map((category) => (
        <section key={category}>
          <h5>{breakdownLabel(category, t)}</h5>
          <ul>
            {scene.breakdown?.[category]?.map((element) => (
              <li key={element}>
                {element}
                <IconButton
                  data-edits
                  icon={X}
                  size="sm"
                  label={t('script.breakdown.remove', 'Remove {name}', { name: element })}
                  onClick={() => remove(category, element)}
                />
              </li>
            ))}
          </ul>
          {adding === category && (
            <NewElement
              scene={scene}
              category={category}
              onDone={(element) => {
                // An empty text is dropped by addToBreakdown, so leaving the field without typing
                // just closes it.
                addToBreakdown(scene, category, element, t('script.breakdown.add', 'Add to the breakdown'))
                setAdding(null)
              }}
            />
          )}
        </section>
      ))}
      {adding === null && (
        <Button
          data-edits
          variant="quiet"
          size="sm"
          icon={Plus}
          aria-haspopup="menu"
          aria-expanded={menu !== null}
          onClick={({ currentTarget }) => setMenu(currentTarget)}
        >
          {t('script.breakdown.new', 'Add element')}
        </Button>
      )}
      {/* A long script has hundreds of scenes: only the open menu is there. */}
      {menu && (
        <AnchoredMenu
          anchor={menu}
          align="end"
          onClose={() => setMenu(null)}
          items={breakdownCategories.map((category) => ({
            label: breakdownLabel(category, t),
            // This also takes the button away until the field is done, so only one element is
            // typed at a time.
            onSelect: () => setAdding(category),
          }))}
        />
      )}
    </aside>
  )
}

interface NewElementProps {
  scene: Scene
  category: BreakdownCategory
  /** Called with "" when nothing was typed. */
  onDone: (element: string) => void
}

/** Things of other scenes are offered: the same coat has the same name everywhere. */
function NewElement({ scene, category, onDone }: NewElementProps) {
  const { t } = useTranslation()
  const [text, setText] = useState('')
  // The index over the scenes of the project is built once, when the field opens, and not again
  // with each letter. Names noted elsewhere after that are offered the next time it opens.
  const [known] = useState(() =>
    buildBreakdownIndex(getScenes(scene.project_id))[category].map(({ name }) => name),
  )
  const form = useRef<HTMLFormElement>(null)
  useEffect(() => {
    // The menu that led here gives the focus back first.
    const frame = requestAnimationFrame(() => form.current?.querySelector('input')?.focus())
    return () => cancelAnimationFrame(frame)
  }, [])
  return (
    <form
      ref={form}
      className="new-element"
      onSubmit={(event) => {
        // Without this the browser would submit the form itself and load a page.
        event.preventDefault()
        onDone(text)
      }}
      onBlur={({ currentTarget, relatedTarget }) => {
        // Focus that moves within the form does not end the typing. When it goes elsewhere, or
        // nowhere (relatedTarget is null), the text is taken as with Enter.
        if (!currentTarget.contains(relatedTarget)) onDone(text)
      }}
    >
      <SuggestField label={breakdownLabel(category, t)} value={text} options={known} onChange={setText} />
    </form>
  )
}
