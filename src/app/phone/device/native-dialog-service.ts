import type { MessageBackend } from '../../../common/message-service'
import type { NativeShell } from '../../../outside/native-shell'
import { withoutMarkup } from '../../../tools/without-markup'

/** The phone's own dialogs. They show texts, and know only "No" and "Yes". */
export class NativeDialogService implements MessageBackend {
  constructor(private readonly dialogs: NonNullable<NativeShell['dialogs']>) {}

  alert(message: string) {
    return this.info(message)
  }

  info(message: string, title = '') {
    return this.dialogs.alert(withoutMarkup(message), title, 'OK')
  }

  async confirm(message: string, title = ''): Promise<boolean> {
    const pressed = await this.dialogs.confirm(withoutMarkup(message), title, ['No', 'Yes'])
    return pressed === 2
  }
}
