/** What features and the application itself do once the first screen stands. */
export const startTasks = import.meta.glob<{ default: () => unknown }>([
  './onStart/*.ts',
  '../features/*/onStart.ts',
  '!**/*.test.ts',
])
