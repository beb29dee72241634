/*
 * Strips the markup from each message and hands it to the native dialogs plugin, whose numeric
 * answer becomes a boolean.
 */
import type { MessageBackend } from '../../../common/message-service'
import type { NativeShell } from '../../../outside/native-shell'
import { stripMarkup } from '../../../tools/strip-markup'

/** Shows messages in the phone's own dialogs, which can't show HTML. */
export class NativeDialogService implements MessageBackend {
  constructor(private readonly dialogs: NonNullable<NativeShell['dialogs']>) {}

  alert(message: string) {
    return this.info(message)
  }

  info(message: string, title = '') {
    return this.dialogs.alert(stripMarkup(message), title, 'OK')
  }

  async confirm(message: string, title = ''): Promise<boolean> {
    const button = await this.dialogs.confirm(stripMarkup(message), title, ['No', 'Yes'])
    // Buttons are numbered from 1 here, so 2 is "Yes" in ['No', 'Yes'], and every other result
    // counts as a no.
    return button === 2
  }
}
