type FileWishes = Partial<Pick<HTMLInputElement, 'accept' | 'multiple' | 'capture'>>;

/** What people choose on their device; nothing when they went back. To be called within a tap. */
export function chooseFiles(wishes: FileWishes = {}): Promise<readonly File[]> {
  const input = document.createElement('input');
  Object.assign(input, { type: 'file', hidden: true, ...wishes });
  // Some phones forget a field that isn't part of the page.
  document.body.append(input);

  return new Promise((resolve) => {
    const finish = () => {
      input.remove();
      resolve([...(input.files ?? [])]);
    };
    input.addEventListener('change', finish);
    input.addEventListener('cancel', finish);
    input.click();
  });
}

/** Two quick taps are meant for one file. */
const secondTapMs = 600;
const justSaved = new Set<string>();

/** Puts a file where the device keeps what it has downloaded. */
export function downloadFile(file: Blob, name: string): void {
  const key = `${file.size} ${name}`;
  if (justSaved.has(key)) return;
  justSaved.add(key);
  setTimeout(() => justSaved.delete(key), secondTapMs);
  const link = document.createElement('a');
  link.href = URL.createObjectURL(file);
  link.download = name;
  link.click();
  // Some browsers begin to read only after a while.
  setTimeout(() => URL.revokeObjectURL(link.href), 60_000);
}
