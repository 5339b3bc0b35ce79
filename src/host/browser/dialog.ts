/**
 * Replaces a screen of the native app by a simple dialog. Returns the index of the tapped button, or -1 if the user
 * has closed the dialog without a button.
 */
export function showDialog(title: string, content: (string | Node)[], ...buttons: string[]): Promise<number> {
  const dialog = document.createElement('dialog')
  /** Adds an element with the given contents to the dialog. */
  const appendElement = (tag: string, ...children: (string | Node)[]) => {
    const element = document.createElement(tag)
    element.append(...children)
    dialog.append(element)
    return element
  }
  dialog.className = 'host-dialog'
  appendElement('h2', title)
  for (const paragraph of content.filter(Boolean)) appendElement('p', paragraph)
  return new Promise(resolve => {
    for (const [index, label] of buttons.entries()) {
      const button = appendElement('button', label)
      button.onclick = () => dialog.close(`${index}`)
    }
    dialog.onclose = () => {
      dialog.remove()
      resolve(Number(dialog.returnValue || -1))
    }
    // Close the dialog when the user leaves the screen below it.
    addEventListener('popstate', () => dialog.close(), { once: true })
    document.body.append(dialog)
    dialog.showModal()
  })
}

/** Asks the user to confirm. Throws an error if they cancel, so the caller continues only after a confirmation. */
export async function confirmOrThrow(
  title: string,
  content: (string | Node)[],
  confirmText: string,
): Promise<void> {
  const tappedButton = await showDialog(title, content, confirmText, '取消')
  if (tappedButton !== 0) throw new Error('cancelled')
}
