interface DialogContent {
  title: string
  text?: string
  /** The text that each field has when the dialog opens, by the field's label. */
  fields?: Record<string, string>
  /** The last button is highlighted. */
  buttons: string[]
}

interface DialogAnswer {
  /** The chosen button, counted from 1; 0 if the shopper closed the dialog without a choice. */
  buttonNumber: number
  fields: Record<string, string>
}

/** Imitates a screen outside our pages, such as a phone's question for a permission. */
export function showDialog({
  title,
  text = '',
  fields = {},
  buttons,
}: DialogContent): Promise<DialogAnswer> {
  const dialog = document.createElement('dialog')
  dialog.ariaLabel = title
  dialog.style.cssText =
    'width: min(22rem, 90vw); padding: 20px; border: 0; border-radius: 14px; background: #fff; color: #1c1c1e; font: 16px/1.4 system-ui, sans-serif; box-shadow: 0 10px 40px #0006'
  const inputs = Object.entries(fields).map(([name, value]) => {
    const label = document.createElement('label')
    label.style.cssText = 'display: grid; margin-top: 10px; font-size: 13px; color: #555'
    const input = Object.assign(document.createElement('input'), { name, value })
    input.style.cssText = 'padding: 8px; border: 1px solid #ccc; border-radius: 6px; font: inherit'
    label.append(name, input)
    return { label, input }
  })
  const row = document.createElement('div')
  row.style.cssText = 'display: flex; justify-content: end; gap: 8px; margin-top: 18px'
  const line = (tag: 'b' | 'p', textContent: string) =>
    Object.assign(document.createElement(tag), { textContent })
  dialog.append(line('b', title), line('p', text), ...inputs.map(({ label }) => label), row)

  return new Promise(resolve => {
    const close = (buttonNumber: number) => {
      dialog.remove()
      const typed = inputs.map(({ input }) => [input.name, input.value])
      resolve({ buttonNumber, fields: Object.fromEntries(typed) })
    }
    for (const [index, name] of buttons.entries()) {
      const button = Object.assign(document.createElement('button'), { textContent: name })
      const isLast = index === buttons.length - 1
      button.style.cssText = `padding: 9px 16px; border: 0; border-radius: 8px; font: inherit; background: ${isLast ? '#0a60d0' : '#eee'}; color: ${isLast ? '#fff' : '#222'}`
      button.onclick = () => close(index + 1)
      row.append(button)
    }
    dialog.oncancel = () => close(0)
    document.body.append(dialog)
    dialog.showModal()
  })
}
