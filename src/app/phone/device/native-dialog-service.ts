import type { MessageBackend } from '../../../common/message-service'
import type { NativeShell } from '../../../outside/native-shell'
import { stripMarkup } from '../../../tools/strip-markup'

/** The phone's own dialogs. They show texts, and know only "No" and "Yes". */
export class NativeDialogService implements MessageBackend {
  constructor(private readonly dialogs: NonNullable<NativeShell['dialogs']>) {}

  alert(message: string) {
    return this.info(message)
  }

  info(message: string, title = '') {
    return this.dialogs.alert(stripMarkup(message), title, 'OK')
  }

  async confirm(message: string, title = ''): Promise<boolean> {
    const pressed = await this.dialogs.confirm(stripMarkup(message), title, ['No', 'Yes'])
    return pressed === 2
  }
}
