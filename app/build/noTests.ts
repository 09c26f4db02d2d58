import type { Plugin } from 'vite'

/** Parts that are found by their folder, such as dialogs, would bring the tests beside them. */
export function noTests(): Plugin {
  return {
    name: 'no-tests',
    apply: 'build',
    load(id) {
      if (/\.test\.tsx?$/.test(id)) this.error('A test would become a part of the application')
    },
  }
}
