/** Prints from an unseen frame, which only a browser with its own PDF viewer can do: most telephones have none. */
export async function printPdf(pdf: File): Promise<void> {
  if (!navigator.pdfViewerEnabled) throw new Error('no PDF viewer');
  const address = URL.createObjectURL(pdf);
  const frame = document.createElement('iframe');
  frame.style.position = 'fixed';
  frame.style.width = frame.style.height = frame.style.border = '0';
  frame.src = address;
  const loaded = new Promise((resolve, reject) => {
    frame.addEventListener('load', resolve);
    frame.addEventListener('error', reject);
  });
  document.body.append(frame);
  await loaded;
  frame.contentWindow!.print();
  // the dialog reads the frame for as long as it is open, and nothing tells its end
  const clear = () => {
    frame.remove();
    URL.revokeObjectURL(address);
  };
  setTimeout(clear, 10 * 60_000);
}
