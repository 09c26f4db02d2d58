import { MessageSquare } from 'lucide-react'
import { useMemo } from 'react'
import { useProjectComments } from '@/core/collab/projectComments'
import { useProject } from '@/core/projects'
import { useTranslation } from '@/i18n'
import { Button, Menu } from '@/shared/components'
import { openComments } from '@/shared/services/talkState'
import type { Category } from '@/types'
import { useGearList } from './gearListView'
import './DeletedComments.css'

const noCategories: readonly Category[] = []

/** What members have written about rows and categories that are gone since: it would stand nowhere else. */
export function DeletedComments() {
  const { t } = useTranslation()
  const { id: projectId } = useGearList().holder
  const { comments } = useProjectComments(projectId)
  const { categories = noCategories, temporaryGear = noCategories } = useProject(projectId) ?? {}
  const places = useMemo(() => {
    if (!comments.length) return []
    const there = new Set(
      [...categories, ...temporaryGear].flatMap(({ id, items }) => [id, ...items.map((item) => item.id)]),
    )
    const gone = comments.filter(({ place_id }) => !there.has(place_id))
    return [...new Map(gone.map(({ place_id: id, place_name: name }) => [id, { id, name }])).values()]
  }, [comments, categories, temporaryGear])
  const [first, ...others] = places
  if (!first) return null
  const nameOf = ({ name }: typeof first) => name || t('comments.deletedItem', 'Deleted item')
  const open = (place: typeof first) => openComments({ projectId, ids: [place.id], name: nameOf(place) })
  const button = (
    <Button
      size="sm"
      variant="quiet"
      icon={MessageSquare}
      onClick={others.length ? undefined : () => open(first)}
    >
      {t('comments.deleted', 'Comments on deleted items')}
    </Button>
  )
  return (
    <div className="deleted-comments">
      {others.length ? (
        <Menu
          align="start"
          trigger={button}
          items={places.map((place) => ({ label: nameOf(place), onSelect: () => open(place) }))}
        />
      ) : (
        button
      )}
    </div>
  )
}
