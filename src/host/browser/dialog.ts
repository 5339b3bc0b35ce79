/** A plain dialog where a phone would show one of its own. Gives the place of the tapped button, -1 for none. */
export function showDialog(title: string, content: (string | Node)[], ...buttons: string[]): Promise<number> {
  const dialog = document.createElement('dialog')
  const add = (tag: string, ...inside: (string | Node)[]) => {
    const element = document.createElement(tag)
    element.append(...inside)
    dialog.append(element)
    return element
  }
  dialog.className = 'host-dialog'
  add('h2', title)
  for (const part of content) if (part) add('p', part)
  return new Promise(resolve => {
    buttons.forEach((text, place) => (add('button', text).onclick = () => dialog.close(`${place}`)))
    dialog.onclose = () => {
      dialog.remove()
      resolve(Number(dialog.returnValue || -1))
    }
    // It goes with the screen that it stands over.
    addEventListener('popstate', () => dialog.close(), { once: true })
    document.body.append(dialog)
    dialog.showModal()
  })
}

/** Goes on only when the user agrees. */
export async function confirmOrThrow(
  title: string,
  content: (string | Node)[],
  agree: string,
): Promise<void> {
  if ((await showDialog(title, content, agree, '取消')) !== 0) throw new Error('cancelled')
}
