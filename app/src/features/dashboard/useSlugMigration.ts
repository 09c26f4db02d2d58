import { useEffect } from 'react'
import type { ProjectWriteOptions } from '@/core/projects'
import { useIsDownloaded } from '@/core/records'
import { slugifyProjectName } from '@/shared/utils/slugs'
import type { Project } from '@/types'

interface ProjectSource {
  projects: readonly Project[]
  updateProject: (id: string, update: (project: Project) => Project, options: ProjectWriteOptions) => unknown
}

/**
 * Gives projects from before `/p/<slug>` an address of their own. A new device hears of a shared project before it hears of
 * the address that its person has for it.
 */
export function useSlugMigration({ projects, updateProject }: ProjectSource): void {
  const isDownloaded = useIsDownloaded()
  useEffect(() => {
    if (!isDownloaded) return
    const without = projects.filter(({ slug }) => !slug)
    if (!without.length) return
    const taken = new Set(projects.map(({ slug }) => slug))
    for (const { id, name } of without) {
      const base = slugifyProjectName(name)
      let slug = base
      for (let number = 1; taken.has(slug); number++) slug = `${base}-${number}`
      taken.add(slug)
      updateProject(id, (project) => (project.slug ? project : { ...project, slug }), {
        actionDescription: 'Migrate to slug',
        skipHistory: true,
        keepLastEdited: true,
      })
    }
  }, [isDownloaded, projects, updateProject])
}
