const siteTitle = document.title;

/** Names the page in the browser's tab. What it returns takes the name back, unless another page has shown its own. */
export function showPageTitle(title: string): () => void {
  document.title = title;
  return () => {
    if (document.title === title) document.title = siteTitle;
  };
}
