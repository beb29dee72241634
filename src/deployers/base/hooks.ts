import { errorLog } from '../../bridge/page/log'

/** Something that a merchant's own code has left with us, to be called when its moment comes. */
export type Hook<Argument = void> = (argument: Argument) => unknown

/** It may fail, at once or later: the shop goes on. */
export async function runHook<Argument>(hook: Hook<Argument> | undefined, argument: Argument) {
  try {
    await hook?.(argument)
  } catch (reason) {
    errorLog('A callback of this page failed:', reason)
  }
}
