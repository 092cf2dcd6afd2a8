import { observer } from 'mobx-react';
import { Component, type ReactNode } from 'react';
import { hasContent, type Loaded } from '../Loadable';
import { type Nothing, StateView } from './StateView';

interface LoadedViewProps<Data> {
  of: Loaded<Data>;
  /** Draws what has come. */
  children: (value: NonNullable<Data>) => ReactNode;
  /** For an answer without anything in it, or a list without rows. */
  empty?: Nothing;
}

/** Shows what a screen reads, or why it isn't there: `<LoadedView of={store.about}>{(about) => …}`. */
@observer
export class LoadedView<Data> extends Component<LoadedViewProps<Data>> {
  override componentDidMount() {
    this.props.of.hasView = true;
  }

  override componentWillUnmount() {
    this.props.of.hasView = false;
  }

  override render() {
    const { of, children, empty } = this.props;
    const { value, state, reason } = of;
    if (hasContent(value)) {
      return children(value);
    }
    // What was seen to be empty stays so while it is asked for again.
    if (state === 'ready' || (state === 'loading' && value !== undefined)) {
      return empty && <StateView {...empty} state="empty" />;
    }
    return <StateView state={state} text={reason} onRetry={of.load} />;
  }
}
