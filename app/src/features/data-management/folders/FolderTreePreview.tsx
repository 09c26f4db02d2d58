/*
 * Draws resolved folders as a nested tree and marks those that are still to be made. Branch calls
 * itself for the folders inside and hands down the path so far, from which it makes the key to
 * look up in missing.
 */
import { Folder, FolderPlus } from 'lucide-react'
import type { ResolvedFolder } from '@/data/folder-templates'
import { folderKey } from '../drives/driveFolders'
import './FolderTreePreview.css'

interface FolderTreePreviewProps {
  tree: readonly ResolvedFolder[]
  label: string
  /** Keys of folders that are still to be made. */
  missing?: ReadonlySet<string>
}

/** The folders as they will stand on each drive. */
export function FolderTreePreview({ tree, label, missing }: FolderTreePreviewProps) {
  return (
    <div role="tree" aria-label={label} className="folder-tree">
      {tree.map((folder) => (
        <Branch key={folder.name} folder={folder} above={[]} missing={missing} />
      ))}
    </div>
  )
}

interface BranchProps {
  folder: ResolvedFolder
  /**
   * Names from the outermost folder down to the parent; empty at the top level.
   */
  above: readonly string[]
  missing: ReadonlySet<string> | undefined
}

/**
 * Siblings are keyed by name, so names must differ within one folder. A folder without children
 * gets neither aria-expanded nor an inner group.
 */
function Branch({ folder: { name, children = [] }, above, missing }: BranchProps) {
  const path = [...above, name]
  // In A, the folder B is looked up by folderKey(['A', 'B']), so the set must hold keys made by
  // the same function. Without a set nothing is marked.
  const isNew = missing?.has(folderKey(path)) ?? false
  const Icon = isNew ? FolderPlus : Folder
  return (
    <div role="treeitem" aria-expanded={children.length ? true : undefined} tabIndex={-1}>
      <span className={isNew ? 'is-new' : undefined}>
        <Icon />
        <span className="clip" title={name}>
          {name}
        </span>
      </span>
      {children.length > 0 && (
        // biome-ignore lint/a11y/useSemanticElements: the inner list of a tree
        <div role="group">
          {children.map((folder) => (
            <Branch key={folder.name} folder={folder} above={path} missing={missing} />
          ))}
        </div>
      )}
    </div>
  )
}
