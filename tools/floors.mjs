/** From the top to the ground. Folders of one floor may import each other; Biome refuses circles among files. */
export const floors = [
  { folders: ['app'], job: 'assembles everything: start, routes, the frame around pages, global dialogs' },
  { folders: ['features'], job: 'screens, with all that only they need; no feature imports another' },
  {
    folders: ['shared/components', 'shared/hooks', 'shared/contexts'],
    job: 'building blocks for any screen',
  },
  { folders: ['core'], job: 'reads and writes records for screens' },
  {
    folders: ['data'],
    job: 'papers, on services (hold state, ask browser or server), on records, on rules (values in, values out); no JSX',
  },
  { folders: ['i18n'], job: 'languages and both dictionaries' },
  { folders: ['shared/services', 'shared/utils'], job: 'ground floor: settings, logger, plain helpers' },
  { folders: ['types'], job: 'types of records, which any folder may import' },
]

/** The floors within `data`, from the top. Folders that stand in no list hold rules, and their services in `services`. */
export const dataFloors = {
  pdf: ['pdf', 'pdf-tools'],
  services: [
    ...[
      'ai',
      'auth',
      'backendClient',
      'cloud-storage',
      'collab',
      'crash-reports',
      'desktopShell',
      'encryption',
    ],
    ...['import', 'integrity', 'merge', 'native', 'notifications', 'offline', 'persistence', 'share'],
    ...['scanner', 'storage', 'storage-service', 'storageService', 'sync', 'user'],
  ],
  records: [
    ...['changes', 'migrations', 'normalizers', 'records'],
    ...['createEmptyState', 'mapReferences', 'mergePayloads', 'migrate', 'normalize', 'projectParts'],
    ...['recordCheck', 'recordKind', 'recordSection'],
  ],
  rules: [],
}
