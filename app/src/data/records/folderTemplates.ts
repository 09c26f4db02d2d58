import { mapRecords, nameOf, text, withFields } from '@/shared/utils/shape'
import { type InState, recordList } from '../recordKind'

export interface FolderNode {
  /** Name of the folder, which may hold placeholders, such as "{{date}}". */
  name: string
  children?: FolderNode[]
  tokens?: string[]
}

/** The folders that a shooting day gets on each drive. */
export interface FolderTemplate {
  id: string
  name: string
  description: string
  /** Marks templates that come with the application, which are never stored. */
  builtIn: boolean
  tree: FolderNode[]
  createdAt: string
  updatedAt: string
}

declare module '@/types/appState' {
  interface AppState {
    folderTemplates: InState<typeof folderTemplates>
  }
}

export const folderTemplates = recordList<FolderTemplate>('folderTemplates', {
  defaults: () => ({ description: '', builtIn: false, tree: [] }),
  read: (stored) =>
    withFields(stored, {
      name: nameOf(stored.name),
      description: text(stored.description),
      tree: mapRecords<FolderNode>(stored.tree, (node) => node),
    }),
})
