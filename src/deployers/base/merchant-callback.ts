import { errorLog } from '../../bridge/page/log'

export type MerchantCallback<Argument = void> = (argument: Argument) => unknown

/** Calls a merchant's callback, if there is one. If it fails, at once or later, the shop goes on. */
export async function runMerchantCallback<Argument>(
  callback: MerchantCallback<Argument> | undefined,
  argument: Argument,
) {
  try {
    await callback?.(argument)
  } catch (reason) {
    errorLog('A callback of this page failed:', reason)
  }
}
